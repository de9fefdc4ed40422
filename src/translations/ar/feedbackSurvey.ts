/*
 * Arabic wording for asking how good the till is, from the first prompt to the thanks.
 */
import type { FinishedTranslation } from '../key';

/**
 * The five ratings run from worst to best, awful to great, and have to stay clearly graded.
 */
export const feedbackSurvey: FinishedTranslation['feedbackSurvey'] = {
  notification: 'ما رأيك في نقطة البيع؟',
  rateLater: 'لاحقًا',
  rateNow: 'التقييم الآن',
  tapStars: 'اضغط على نجمة للتقييم',
  commentDescription: 'ما الذي يعجبك؟ وما الذي يجب تحسينه؟',
  cancel: 'لا، شكرًا',
  send: 'إرسال',
  thankYou: 'شكرًا على رأيك',
  helpUsImprove: 'ساعدنا على التحسين',
  itOnlyTakesAFewSeconds: 'لن يستغرق سوى ثوانٍ',
  howWouldYouRate: 'كيف تقيّم نقطة البيع؟',
  awful: 'سيئة جدًا',
  poor: 'سيئة',
  okay: 'مقبولة',
  good: 'جيدة',
  great: 'ممتازة',
  feedback: 'رأيك',
};
