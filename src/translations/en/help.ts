/**
 * English wording for the help video and for writing and sending a problem report.
 */
export const help = {
  title: 'Help',
  video: 'Video',
  openVideo: 'Open video',
  errorDescription: 'What went wrong?',
  submitErrorReport: 'Send report',
  errorReportTitle: 'Report a problem',
  errorReportButton: 'Report a problem',
  errorReportDone: 'Report sent',
} as const;
