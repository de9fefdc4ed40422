import { TranslatedText } from '@/components/text/TranslatedText';
import { useSelector } from '@/core/store/hooks';
import { isAllSent } from './unsentWork';

/** After a login that ended by itself: what waits here can be sent only as the cashpoint that made it. */
export function UnsentNotice() {
  const pos = useSelector((state) => (isAllSent(state) ? null : state.auth.lostBinding?.cashpointId));
  if (!pos) return null;
  return (
    <TranslatedText
      value="labels.auth.unsentOfPos"
      i18nOptions={{ pos }}
      as="p"
      role="alert"
      accent="warning"
      fontWeight={600}
      textAlign="center"
    />
  );
}
