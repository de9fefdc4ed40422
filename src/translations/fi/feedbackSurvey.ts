/*
 * Finnish texts for rating the till: an invitation that can be put off, five grades, a comment and
 * thanks. The grades form one scale from awful to great, so their wording has to keep that order.
 */
import type { FinishedTranslation } from '../key';

export const feedbackSurvey: FinishedTranslation['feedbackSurvey'] = {
  notification: 'Mitä pidät kassasta?',
  rateLater: 'Myöhemmin',
  rateNow: 'Arvioi nyt',
  tapStars: 'Arvioi painamalla tähteä',
  commentDescription: 'Mistä pidät? Mitä pitäisi parantaa?',
  cancel: 'Ei kiitos',
  send: 'Lähetä',
  thankYou: 'Kiitos palautteesta',
  helpUsImprove: 'Auta meitä parantamaan kassaa',
  itOnlyTakesAFewSeconds: 'Siihen menee vain hetki',
  howWouldYouRate: 'Miten arvioisit kassaa?',
  awful: 'Surkea',
  poor: 'Huono',
  okay: 'Ihan ok',
  good: 'Hyvä',
  great: 'Loistava',
  feedback: 'Palaute',
};
