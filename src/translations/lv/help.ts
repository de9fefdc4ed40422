/*
 * Latvian texts for help videos and for reporting a problem, up to the note that the report was
 * sent.
 */
import type { FinishedTranslation } from '../key';

export const help: FinishedTranslation['help'] = {
  title: 'Palīdzība',
  video: 'Video',
  openVideo: 'Atvērt video',
  errorDescription: 'Kas notika?',
  submitErrorReport: 'Nosūtīt ziņojumu',
  errorReportTitle: 'Ziņot par problēmu',
  errorReportButton: 'Ziņot par problēmu',
  errorReportDone: 'Ziņojums nosūtīts',
};
