#pragma once
// Chief header of the common routines: texts, numbers, dates, files, settings, string table, trace.
