import type { Translation } from '../key';

export const themes: Translation['themes'] = {
  default: 'فاتح',
  dark: 'داكن',
  marigold: 'أصفر ذهبي',
  pink: 'وردي',
};
