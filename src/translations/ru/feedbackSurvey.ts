/*
 * Russian texts for the survey that asks how people like the till, from the first notice to the
 * thanks. The five words from `awful` to `great` run from the worst mark to the best.
 */
import type { FinishedTranslation } from '../key';

export const feedbackSurvey: FinishedTranslation['feedbackSurvey'] = {
  notification: 'Как вам касса?',
  rateLater: 'Позже',
  rateNow: 'Оценить',
  tapStars: 'Нажмите на звезду, чтобы оценить',
  commentDescription: 'Что вам нравится? Что улучшить?',
  cancel: 'Нет, спасибо',
  send: 'Отправить',
  thankYou: 'Спасибо за отзыв',
  helpUsImprove: 'Помогите нам стать лучше',
  itOnlyTakesAFewSeconds: 'Это займёт несколько секунд',
  howWouldYouRate: 'Как вы оцените кассу?',
  awful: 'Ужасно',
  poor: 'Плохо',
  okay: 'Нормально',
  good: 'Хорошо',
  great: 'Отлично',
  feedback: 'Отзыв',
};
