/*
 * Estonian texts for asking what the user thinks of the POS: an invitation, a star rating, a
 * comment and thanks.
 */
import type { FinishedTranslation } from '../key';

/**
 * The five grades rise from awful to great as 'Väga halb', 'Halb', 'Rahuldav', 'Hea' and 'Väga
 * hea', so a new wording must keep that order of strength.
 */
export const feedbackSurvey: FinishedTranslation['feedbackSurvey'] = {
  notification: 'Kuidas sulle kassa meeldib?',
  rateLater: 'Hiljem',
  rateNow: 'Hinda kohe',
  tapStars: 'Hindamiseks vajuta tähele',
  commentDescription: 'Mis meeldib? Mis võiks parem olla?',
  cancel: 'Ei, aitäh',
  send: 'Saada',
  thankYou: 'Aitäh tagasiside eest',
  helpUsImprove: 'Aita meil paremaks saada',
  itOnlyTakesAFewSeconds: 'See võtab ainult mõne sekundi',
  howWouldYouRate: 'Mis hinde annad kassale?',
  awful: 'Väga halb',
  poor: 'Halb',
  okay: 'Rahuldav',
  good: 'Hea',
  great: 'Väga hea',
  feedback: 'Tagasiside',
};
