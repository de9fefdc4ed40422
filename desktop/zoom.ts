/** Small displays show more of the till at three quarters of its size. */
export const zoomFor = (workAreaWidth: number): number => (workAreaWidth >= 1024 && workAreaWidth < 1440 ? 0.75 : 1);
