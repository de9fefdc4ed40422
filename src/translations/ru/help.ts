/*
 * Russian texts for the help screen, with its video and the form in which a problem is described
 * and sent.
 */
import type { FinishedTranslation } from '../key';

export const help: FinishedTranslation['help'] = {
  title: 'Помощь',
  video: 'Видео',
  openVideo: 'Открыть видео',
  errorDescription: 'Что пошло не так?',
  submitErrorReport: 'Отправить',
  errorReportTitle: 'Сообщить о проблеме',
  errorReportButton: 'Сообщить о проблеме',
  errorReportDone: 'Сообщение отправлено',
};
