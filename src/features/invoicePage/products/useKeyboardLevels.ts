import { useState } from 'react';
import { KeyboardButtonKind } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import type { ButtonSize, KeyboardLevel } from '@/features/catalog/keyboards/rules/levels';
import { openGroup, openSubPanel } from '@/features/catalog/keyboards/rules/levels';
import type { Keyboard, KeyboardButton } from '@/features/catalog/keyboards/types';

/** What a group or sub panel button opens; nothing when its panel has gone. */
function levelOf(button: KeyboardButton, from: { keyboard: Keyboard; size: ButtonSize }, isMobile: boolean) {
  const { products, keyboards } = store.getState();
  if (button.buttonKind === KeyboardButtonKind.group) return openGroup(button, from, products);
  const level = openSubPanel(button, keyboards.subPanels, isMobile);
  if (!level) void addPosLog('ProductButtonsKeyboard => Sub panel pressed but not found');
  return level;
}

/** The groups and panels that are open on top of a keyboard, the last one shown. */
export function useKeyboardLevels(isMobile: boolean) {
  const [levels, setLevels] = useState<readonly KeyboardLevel[]>([]);
  return {
    level: levels.at(-1),
    open(button: KeyboardButton, from: { keyboard: Keyboard; size: ButtonSize }) {
      const level = levelOf(button, from, isMobile);
      if (level) setLevels((held) => [...held, level]);
    },
    goBack: () => setLevels((held) => held.slice(0, -1)),
  };
}
