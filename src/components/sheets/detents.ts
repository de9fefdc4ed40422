/** Heights as shares of the window, from texts such as "50%"; anything else is left out. */
const readSnapPoints = (snapPoints: readonly string[] = []): number[] =>
  snapPoints
    .map((text) => /^\s*(\d+(?:\.\d+)?)\s*%\s*$/.exec(text)?.[1])
    .filter((percent) => percent !== undefined)
    .map((percent) => Math.min(1, Number(percent) / 100));

export interface SheetSizes {
  snapPoints?: readonly string[];
  /** Without snap points the sheet is as high as its content, unless this is false: then it fills the window. */
  enableDynamicSizing?: boolean;
}

/** The heights between which a sheet can be dragged; none when it follows its content. */
export function getDetents({ snapPoints, enableDynamicSizing = true }: SheetSizes): number[] {
  const fixed = readSnapPoints(snapPoints);
  return fixed.length || enableDynamicSizing ? fixed : [1];
}
