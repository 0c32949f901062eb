/*
 * Passes as soon as the test program builds and starts.
 */
#include <gtest/gtest.h>
TEST(Casa, Construye)
{
  SUCCEED();
}
