export const help = {
  title: 'Title',
  video: 'Video',
  openVideo: 'Open video',
  errorDescription: 'Error description',
  submitErrorReport: 'Submit error report',
  errorReportTitle: 'Error report title',
  errorReportButton: 'Error report button',
  errorReportDone: 'Error report done',
} as const;
