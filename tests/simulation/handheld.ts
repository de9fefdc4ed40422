const never = (): null => null;

// Only such tills take cards themselves. The platform is read when the code loads, and the page is always in front.
Object.assign(globalThis, {
  handheldPlatform: 'android',
  handheldPlatformVersion: '33',
  document: {
    visibilityState: 'visible',
    addEventListener: never,
    removeEventListener: never,
    getElementById: never,
  },
});
