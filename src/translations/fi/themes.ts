/*
 * Finnish names of the colour themes; default reads as “Light”.
 */
import type { FinishedTranslation } from '../key';

export const themes: FinishedTranslation['themes'] = {
  default: 'Vaalea',
  dark: 'Tumma',
  marigold: 'Kehäkukka',
  pink: 'Pinkki',
};
