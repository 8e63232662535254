// The same as engine/Precompiled.h for the tests: with the headers of their framework.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Precompiled.h"
