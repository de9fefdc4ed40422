/** Just these, so that the built page leaves out what else the library can do, four fifths of it. */
export { captureException, captureMessage, init, setTag } from '@sentry/browser';
