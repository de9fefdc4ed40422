/** Evenings that went wrong once, each for a fault that is mended. When waiters get new habits these are new evenings. */
export const failedBefore: readonly number[] = [
  4, 6, 8, 13, 23, 34, 39, 43, 62, 74, 85, 92, 93, 108, 112, 116, 154, 166, 181, 182, 185, 197, 210, 306, 310, 317, 321,
  329, 360, 433, 451, 461, 467, 477, 532, 589, 598, 740, 745, 766, 778, 783, 820, 849, 880, 909, 964, 1021, 1035, 1175,
  1244, 1353, 1391, 1450, 1480, 1533, 1970, 2212, 2322, 2952, 3190, 3311, 3615, 3632, 3972, 4320, 4541, 5017, 5669,
  6338, 6626, 6668, 7000, 7722, 8996, 40104, 78560, 300106, 300128, 300274,
];

/**
 * The same of evenings that are played as they are. Those above go without what is done for guests at their tables, and all
 * with the same card terminal.
 */
export const failedAtTables: readonly number[] = [
  1040, 1205, 2088, 3497, 3882, 5903, 7430, 8171, 100278, 100437, 120357, 120439, 150995, 152478, 250088, 250733,
  250883, 167706, 260009, 710210, 900263, 1000038, 180087, 166104, 710269, 710283, 710351, 710397, 710418, 1000683,
  1011921, 113924, 1015616, 1014842, 1024258, 2032530,
];

/** The same of evenings that keep a shop of their own, too: in the usual one nothing of it would have gone wrong. */
export const failedInTheirShop: readonly number[] = [
  1001040, 1001274, 1301572, 1305012, 1002886, 1002983, 1600462, 1000191, 710139, 710294, 710463, 3010339, 1002438,
  1605707, 110575, 1700067, 197470, 1610354, 1612600, 1010703, 3000193, 3010071, 1615506, 1624213, 131595, 113248,
  113703, 212804, 214491, 115652, 116054, 217229, 216561, 117412, 120222, 119345, 271241, 2003347, 2011548, 2021472,
  2036478,
];
