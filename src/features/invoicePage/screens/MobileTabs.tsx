/*
 * Draws the bar at the bottom of the phone's invoice page, with the tabs beside the button that
 * closes or pays the bill. It keeps no state: the parent says which tab is active and gets the
 * pressed one back, so it is the parent that turns 'search' into a panel and the others into
 * scenes.
 */
import type { IconName } from '@/components/icons/glyphs';
import { BOTTOM_BAR_HEIGHT, TabBarRouteItem } from '@/components/navigation/TabBarRouteItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';
import { CloseOrPayButton } from '../leaving/CloseOrPayButton';

export type MobileTab = 'invoice' | 'products' | 'search';

/**
 * Keyed by the whole union, so a tab added to MobileTab without a title and an icon fails to
 * compile.
 */
const TABS: Readonly<Record<MobileTab, { title: PlainTranslationKey; icon: IconName }>> = {
  invoice: { title: 'labels.bill', icon: 'receipt' },
  products: { title: 'labels.invoice.products', icon: 'grid-view' },
  search: { title: 'labels.search', icon: 'search' },
};

/**
 * The bottom inset is added to the height and also padded away, which keeps the buttons above it.
 */
const useStyles = makeThemedStyles(({ colors, sizing, safeArea }) => ({
  bar: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[20],
    borderTop: `1px solid ${colors.border.light}`,
    height: BOTTOM_BAR_HEIGHT + safeArea.bottom,
    padding: `0 ${sizing.spacing[30]}px ${safeArea.bottom}px`,
    background: colors.backgroundColors.lighter,
  },
  tabs: { display: 'flex', flex: 1, justifyContent: 'space-between', gap: sizing.spacing[10], minWidth: 0 },
  pay: { flex: '0 0 46%' },
}));

interface MobileTabsProps {
  activeTab: MobileTab;
  setActiveTab: (tab: MobileTab) => void;
  hasProductPanel: boolean;
}

/** Under the thumb: the bill, its products, the search, and the way to pay. */
export function MobileTabs({ activeTab, setActiveTab, hasProductPanel }: MobileTabsProps) {
  const styles = useStyles();
  // The order here is the order on screen. Without a product panel it is 'invoice', 'search'.
  const offered: MobileTab[] = ['invoice', ...(hasProductPanel ? (['products'] as const) : []), 'search'];
  return (
    <nav className={styles.bar}>
      <div className={styles.tabs}>
        {offered.map((tab) => (
          <TabBarRouteItem
            key={tab}
            route={TABS[tab]}
            selected={tab === activeTab}
            onPress={() => setActiveTab(tab)}
            testID={`${tab}Tab`}
          />
        ))}
      </div>
      <div className={styles.pay}>
        <CloseOrPayButton />
      </div>
    </nav>
  );
}
