/*
 * Latvian texts for rating the till with stars and a comment.
 */
import type { FinishedTranslation } from '../key';

/**
 * awful, poor, okay, good and great form a scale from worst to best, so their wording must keep
 * that order. cancel reads as "no, thanks" here.
 */
export const feedbackSurvey: FinishedTranslation['feedbackSurvey'] = {
  notification: 'Kā jums patīk šī kase?',
  rateLater: 'Vēlāk',
  rateNow: 'Novērtēt tagad',
  tapStars: 'Nospiediet zvaigzni, lai novērtētu',
  commentDescription: 'Kas jums patīk? Ko vajadzētu uzlabot?',
  cancel: 'Nē, paldies',
  send: 'Nosūtīt',
  thankYou: 'Paldies par atsauksmi',
  helpUsImprove: 'Palīdziet mums kļūt labākiem',
  itOnlyTakesAFewSeconds: 'Tas aizņems tikai dažas sekundes',
  howWouldYouRate: 'Kā jūs vērtējat šo kasi?',
  awful: 'Ļoti slikti',
  poor: 'Slikti',
  okay: 'Viduvēji',
  good: 'Labi',
  great: 'Lieliski',
  feedback: 'Atsauksme',
};
