/*
 * Finnish texts for the help view, its video and the form for reporting a problem.
 */
import type { FinishedTranslation } from '../key';

export const help: FinishedTranslation['help'] = {
  title: 'Ohje',
  video: 'Video',
  openVideo: 'Avaa video',
  errorDescription: 'Mikä meni vikaan?',
  submitErrorReport: 'Lähetä ilmoitus',
  errorReportTitle: 'Ilmoita ongelmasta',
  errorReportButton: 'Ilmoita ongelmasta',
  errorReportDone: 'Ilmoitus lähetetty',
};
