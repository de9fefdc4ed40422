/** jsdom lays nothing out, and lacks what scrolls a page or finds what lies at a place. */
if (typeof document !== 'undefined') {
  Element.prototype.scrollTo ??= () => {};
  Element.prototype.scrollIntoView ??= () => {};
  document.elementsFromPoint ??= () => [];
  globalThis.ResizeObserver ??= class {
    observe() {}
    unobserve() {}
    disconnect() {}
  };
}
