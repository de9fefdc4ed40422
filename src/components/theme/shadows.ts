/** Values of `boxShadow`, from a card's faint edge to a dialog that floats over the page. */
export const shadows = {
  shadow1: '0 1px 3px 0 rgba(0, 10, 104, 0.15)',
  shadow2: '0 3px 5px 0 rgba(0, 0, 0, 0.04)',
  shadow3: '0 2px 6px 0 rgba(0, 0, 0, 0.10)',
  shadow4: '0 0 16px 0 rgba(17, 17, 26, 0.10)',
  shadow5: '0 0 16px 0 rgba(30, 30, 255, 0.10)',
  shadow6: '0 1px 18px 0 rgba(0, 0, 0, 0.12), 0 6px 10px 0 rgba(0, 0, 0, 0.14), 0 3px 5px -1px rgba(0, 0, 0, 0.20)',
  shadow8: '0 4px 16px 0 rgba(17, 17, 26, 0.10), 0 8px 32px 0 rgba(17, 17, 26, 0.05)',
  shadow12:
    '0 2px 24px 0 rgba(21, 21, 87, 0.05), 0 16px 56px 0 rgba(21, 21, 87, 0.10), 0 24px 80px 0 rgba(21, 21, 87, 0.10)',
  shadow23:
    '0 8px 24px 0 rgba(46, 86, 214, 0.10), 0 16px 56px 0 rgba(46, 86, 214, 0.10), 0 24px 80px 0 rgba(17, 17, 26, 0.10)',
  shadow24:
    '0 4px 16px 0 rgba(20, 31, 48, 0.25), 0 8px 24px 0 rgba(46, 86, 214, 0.10), 0 16px 56px 0 rgba(46, 86, 214, 0.10), 0 24px 80px 0 rgba(17, 17, 26, 0.10)',
} as const;
