/*
 * Weighs a product again for an existing row and reports how that went. A press starts a thunk
 * that reads the scale, takes off the product's container and only then asks for the current
 * `onWeight`, because the row may have changed or gone in the meantime. The callback's answer
 * decides the message, while errors from reading end in `showScaleError`.
 */
import { useEffect, useRef } from 'react';
import { Button } from '@/components/buttons/Button';
import { useLatest } from '@/components/hooks/useLatest';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import { showScaleError } from '@/features/devices/scales/ScaleError';
import { isScaleUsable, useScaleState } from '@/features/devices/scales/scale';
import { readProductWeight, showProductTareApplied } from './operations/readProductWeight';

interface RereadWeightButtonProps {
  productId: number;
  quantityEditable: boolean;
  /** Changes the row, and answers what came of it. */
  onWeight: (weight: number) => 'none' | 'notAllowed' | 'addRow' | 'askDeleteReason' | 'update';
}

type OnWeight = RereadWeightButtonProps['onWeight'];

/**
 * `onWeight` is a getter, not the callback itself: it is called after the reading, and gives null
 * if the button has gone by then.
 */
const weighAgain =
  (productId: number, onWeight: () => OnWeight | null): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const { weight, tare } = await dispatch(readProductWeight(productId));
    const outcome = onWeight()?.(weight);
    // Undefined means there was no callback to call, so the weight was applied nowhere.
    if (outcome === undefined) showToaster('labels.scale.rereadWeightLeft', { type: 'danger' });
    else if (outcome === 'notAllowed') showToaster('labels.scale.rereadWeightNotAllowed', { type: 'danger' });
    else if (outcome !== 'askDeleteReason') {
      // Not reached for 'askDeleteReason', where the row still waits for a reason and success
      // would be announced too early.
      dispatch(showProductTareApplied(tare));
      showToaster('labels.scale.rereadWeightApplied', { type: 'success', i18nOptions: { weight } });
    }
  };

/** The guest wants a little more of it: the row gets what lies on the scale now. */
export function RereadWeightButton({ productId, quantityEditable, onWeight }: RereadWeightButtonProps) {
  const dispatch = useDispatch();
  const isUsable = useSelector(isScaleUsable);
  const isReading = useScaleState((scale) => scale.isReading);
  const isWeighed = useSelector(
    ({ products }) =>
      !!getProdAttribute(products.productAttributes, productId, 'product_scale_automation').booleanValue,
  );
  // The parent may render again during the reading; this gives the thunk the newest callback
  // instead of the one from the press.
  const latest = useLatest(onWeight);
  const isShown = useRef(true);
  useEffect(() => {
    // Set again on mounting, since React's Strict Mode runs the cleanup once and then the effect
    // anew; the ref would otherwise stay false.
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  // Has to stay below the hooks, which must run in the same order on every render.
  if (!isUsable || !isWeighed || !quantityEditable) return null;
  return (
    <Button
      label="labels.scale.rereadWeight"
      type="secondary"
      size="medium"
      leftIcon="scale"
      loading={isReading}
      onPress={() =>
        dispatch(weighAgain(productId, () => (isShown.current ? latest.current : null))).catch(showScaleError)
      }
    />
  );
}
