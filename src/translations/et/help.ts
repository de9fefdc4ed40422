/*
 * Estonian texts for the help video and for reporting a problem.
 */
import type { FinishedTranslation } from '../key';

/**
 * errorReportTitle and errorReportButton share one wording, so change them together.
 */
export const help: FinishedTranslation['help'] = {
  title: 'Abi',
  video: 'Video',
  openVideo: 'Ava video',
  errorDescription: 'Mis läks valesti?',
  submitErrorReport: 'Saada teade',
  errorReportTitle: 'Teata probleemist',
  errorReportButton: 'Teata probleemist',
  errorReportDone: 'Teade saadetud',
};
