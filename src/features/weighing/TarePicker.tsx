/*
 * Offers the shop's containers as tare and passes the chosen one's weight on in grams. The list
 * comes from the store and its order decides the layout: the first ones become buttons, the rest
 * go into a menu. Both ways lead through `choose`, which checks the weight.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { DropdownMenu } from '@/components/menus/DropdownMenu';
import { useSelector } from '@/core/store/hooks';
import { tareWeightInGrams } from '@/features/catalog/rules/tare';
import type { TareOption } from '@/features/catalog/types';

/**
 * Of five containers two get buttons and three go into the menu; with two or fewer there is no
 * menu.
 */
const AS_BUTTONS = 2;
/**
 * In grams, and itself excluded: 5999 passes, 6000 doesn't.
 */
const HEAVIEST_TARE = 6000;

/** The shop's containers: those that are used most have buttons of their own. */
export function TarePicker({ onSetDigitalTare }: { onSetDigitalTare: (grams: number) => void }) {
  const options = useSelector((state) => state.products.tareOptions);
  const [isOpen, setOpen] = useState(false);
  const choose = ({ weight }: TareOption): void => {
    const grams = tareWeightInGrams(weight);
    // A weight of 0, as well as NaN, is held back here and never reaches the scale.
    if (grams > 0 && grams < HEAVIEST_TARE) onSetDigitalTare(grams);
  };
  const others = options.slice(AS_BUTTONS);
  return (
    <>
      {options.slice(0, AS_BUTTONS).map((option) => (
        <Button
          key={option.tareId}
          label={option.tareName}
          translateLabel={false}
          type="secondary"
          size="small"
          onPress={() => choose(option)}
        />
      ))}
      {others.length > 0 && (
        <DropdownMenu
          visible={isOpen}
          onDismiss={() => setOpen(false)}
          options={others.map(({ tareId, tareName }) => ({ value: tareId, label: tareName }))}
          handleSelect={(tareId) => {
            setOpen(false);
            // The menu answers with the id alone, so the whole option is looked up again for its
            // weight.
            const option = others.find((each) => each.tareId === tareId);
            if (option) choose(option);
          }}
          anchor={
            <RoundIconButton icon="chevron-down" label="labels.scale.tare" size="small" onPress={() => setOpen(true)} />
          }
        />
      )}
    </>
  );
}
