/** Given back where nothing is found: always the same object, so that nobody redraws for it. */
export const emptyList: never[] = [];
export const emptyObj: Record<string, never> = {};
export const nullFn = (): null => null;
Object.freeze(emptyList);
Object.freeze(emptyObj);
