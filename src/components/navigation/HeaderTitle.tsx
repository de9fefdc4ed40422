import { TranslatedText } from '../text/TranslatedText';
import type { HeaderTextLook, PageHeaderRequest } from './pageHeader';

const usualLook: HeaderTextLook = { accent: 'primary', size: '2xl', fontWeight: 600, type: 'title' };

/** The title that a screen asked for, in any of its forms. */
export function HeaderTitle({ title, look = usualLook }: Pick<PageHeaderRequest, 'title'> & { look?: HeaderTextLook }) {
  if (typeof title === 'function') return title(look);
  return typeof title === 'string' ? <TranslatedText {...look} as="h1" value={title} /> : title;
}
