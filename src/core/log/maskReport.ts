import { maskSecrets } from './maskSecrets';

interface CrashReport {
  message?: unknown;
  exception?: unknown;
  breadcrumbs?: unknown;
}

/** A crash report tells what went wrong, and the last lines of the console: they pass the mask of every other log. */
export const maskReport = <R extends CrashReport>(report: R): R => ({
  ...report,
  ...maskSecrets({ message: report.message, exception: report.exception, breadcrumbs: report.breadcrumbs }),
});
