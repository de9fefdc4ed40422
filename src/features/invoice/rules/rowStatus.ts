/** The marks of a bill's row, kept as bits of `rowStatus`. */

export const testBit = (value: number, bit: number): boolean => Math.floor(value / 2 ** bit) % 2 !== 0;
const setBit = (value: number, bit: number): number => (testBit(value, bit) ? value : value + 2 ** bit);
const clearBit = (value: number, bit: number): number => (testBit(value, bit) ? value - 2 ** bit : value);
export const toggleBit = (value: number, bit: number): number =>
  testBit(value, bit) ? clearBit(value, bit) : setBit(value, bit);

const test = (bit: number) => (rowStatus: number) => testBit(rowStatus, bit);
const set = (bit: number) => (rowStatus: number) => setBit(rowStatus, bit);
const clear = (bit: number) => (rowStatus: number) => clearBit(rowStatus, bit);

/** Added last: some waiters may change only this one. */
export const isLastRow = test(0);
export const setLastRow = set(0);
export const clearLastRow = clear(0);

/** Stands on a bill that the guest was shown. */
export const isPrinted = test(1);
export const setPrinted = set(1);
export const clearPrinted = clear(1);

export const isSplit = test(2);
export const setSplit = set(2);
export const clearSplit = clear(2);

export const isPaid = test(3);
export const setPaid = set(3);
export const clearPaid = clear(3);

/** The deposit or container that goes with another row. */
export const isTare = test(4);
export const setTare = set(4);
export const clearTare = clear(4);

export const isDeleteForbidden = test(5);

export const isQuantityDecreaseForbidden = test(6);
export const setQuantityDecreaseForbidden = set(6);
export const clearQuantityDecreaseForbidden = clear(6);

export const isQuantityIncreaseForbidden = test(7);
export const setQuantityIncreaseForbidden = set(7);
export const clearQuantityIncreaseForbidden = clear(7);

/** Typed by hand: a change of price class leaves it alone. */
export const isManuallyOverwrittenPrice = test(8);
export const setManuallyOverwrittenPrice = set(8);
export const clearManuallyOverridePrice = clear(8);

/** Kept for the tax office, with a counter row that takes it back. */
export const isDeletedForFiscal = test(11);
export const setDeletedForFiscal = set(11);
export const clearDeletedForFiscal = clear(11);

export const hasTare = test(12);
export const setHasTare = set(12);
export const clearHasTare = clear(12);

export const isSentToBack = test(13);
export const setSentToBack = set(13);
export const clearIsSentToBack = clear(13);

export const isNoPrint = test(15);
export const setNoPrint = set(15);
