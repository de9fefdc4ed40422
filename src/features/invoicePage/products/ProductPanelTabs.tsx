/*
 * Turns the keyboards in the store into tab routes and draws the product buttons of the route that
 * a tab asks for. Routes are made anew when the stored keyboards change, and without routes
 * nothing is drawn.
 */
import { useCallback, useMemo } from 'react';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import type { TabRoute } from '@/components/tabs/tabRoute';
import { useSelector } from '@/core/store/hooks';
import { getProductKeyboards } from '@/features/catalog/keyboards/rules/levels';
import type { Keyboard } from '@/features/catalog/keyboards/types';
import { ProductButtonsKeyboard } from './ProductButtonsKeyboard';

interface KeyboardRoute extends TabRoute {
  keyboard: Keyboard;
}

/** The keyboards from which the shop sells, each on a tab. */
export function ProductPanelTabs() {
  const keyboards = useSelector((state) => state.keyboards.keyboards);
  const routes = useMemo(
    () =>
      getProductKeyboards(keyboards).map((keyboard, index): KeyboardRoute => {
        return { key: String(keyboard.kbdLayoutId), title: keyboard.displayText, index, keyboard };
      }),
    [keyboards],
  );
  // The keyboard travels inside the route, so this closes over nothing and keeps one identity from
  // render to render.
  const renderScene = useCallback(
    ({ route }: { route: KeyboardRoute }) => <ProductButtonsKeyboard keyboard={route.keyboard} />,
    [],
  );
  if (routes.length === 0) return null;
  return (
    <TabViewContainer routes={routes} renderScene={renderScene} isBorderNeeded testID="productPanelTabsScrollView" />
  );
}
