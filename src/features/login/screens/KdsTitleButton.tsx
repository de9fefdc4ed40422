/*
 * Opens the `/kds` route without a login, provided the store says there is a kitchen display. Both
 * the offer and the count of waiting rows come from selectors, so the button appears, disappears
 * and recounts as the store changes.
 */
import { useNavigate } from 'react-router';
import { Button } from '@/components/buttons/Button';
import { useSelector } from '@/core/store/hooks';
import { selectHasKitchenDisplay, selectRowsRequiringAttention } from '@/features/kds/selectors';
import { useTranslate } from '@/translations/useTranslate';

/** Leads to the kitchen's display without anybody logging in. */
export function KdsTitleButton() {
  const navigate = useNavigate();
  const translate = useTranslate();
  const isOffered = useSelector(selectHasKitchenDisplay);
  const waiting = useSelector(selectRowsRequiringAttention);
  if (!isOffered) return null;
  // Three waiting rows add " (3)" to the title, none adds nothing. The text is already translated,
  // so Button is told not to look it up.
  const label = `${translate('labels.kds.title')}${waiting ? ` (${waiting})` : ''}`;
  return <Button type="secondary" translateLabel={false} label={label} onPress={() => navigate('/kds')} />;
}
