/*
 * Arabic wording for the help video and for reporting a problem.
 */
import type { FinishedTranslation } from '../key';

/**
 * Title and button of the report share one wording.
 */
export const help: FinishedTranslation['help'] = {
  title: 'المساعدة',
  video: 'فيديو',
  openVideo: 'فتح الفيديو',
  errorDescription: 'ما المشكلة التي حدثت؟',
  submitErrorReport: 'إرسال البلاغ',
  errorReportTitle: 'الإبلاغ عن مشكلة',
  errorReportButton: 'الإبلاغ عن مشكلة',
  errorReportDone: 'تم إرسال البلاغ',
};
