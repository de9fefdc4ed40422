import { store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { TranslationKey, ValuesArgument } from '@/translations/key';
import { i18n } from '@/translations/translate';
import type { Toaster, ToasterOptions } from './types';

type Values = Record<string, string | number>;

/** For code that has a dispatch function; the others call `showToaster`. */
export const toaster =
  (
    message: string,
    disableTranslate = false,
    i18nOptions: Values = {},
    type: ToasterOptions['type'] = 'normal',
    options: ToasterOptions = {},
    duration: number | undefined = options.duration,
  ): ThunkAction<string> =>
  (dispatch) => {
    const toast: Toaster = {
      ...options,
      id: crypto.randomUUID(),
      message: disableTranslate ? message : i18n.t(message, i18nOptions),
      type: type === 'error' ? 'danger' : type,
      duration: options.untilRead ? 0 : duration,
    };
    dispatch({ type: 'TOASTER_APPEAR', toast });
    return toast.id;
  };

type WithValues<K extends TranslationKey> =
  ValuesArgument<K> extends []
    ? [options?: ToasterOptions & { disableTranslate?: false; i18nOptions?: Values }]
    : [options: ToasterOptions & { disableTranslate?: false; i18nOptions: ValuesArgument<K>[0] }];

/**
 * Tells the user of a success, a warning or an error without stopping the work, from any code. Gives the id by which
 * `clearToaster` takes it away. Texts of the back office and of exceptions go out as they are, by `disableTranslate`.
 */
export function showToaster<K extends TranslationKey>(key: K, ...options: WithValues<K>): string;
export function showToaster(text: string, options: ToasterOptions & { disableTranslate: true }): string;
export function showToaster(
  message: string,
  options: ToasterOptions & { disableTranslate?: boolean; i18nOptions?: Values } = {},
): string {
  const { disableTranslate, i18nOptions, ...rest } = options;
  return store.dispatch(toaster(message, disableTranslate, i18nOptions, rest.type, rest));
}

export const staysUntilClosed = ({ duration }: Toaster): boolean => duration === 0;

export const clearToaster = (id: string) => ({ type: 'CLEAR_TOASTER', id }) as const;
