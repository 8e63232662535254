// The same as model/Precompiled.h for the tests: with the headers of their framework.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "model/Precompiled.h"
