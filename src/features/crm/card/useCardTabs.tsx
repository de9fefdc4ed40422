import type { ReactNode } from 'react';
import type { TabRoute } from '@/components/tabs/tabRoute';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { SelectedClient } from '@/features/clients/types';
import { useTranslate } from '@/translations/useTranslate';
import { ClientFacts } from './ClientFacts';

interface CardTab extends TabRoute {
  scene: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  scene: { flex: 1, minHeight: 0, overflowY: 'auto', padding: sizing.spacing[40] },
}));

/** What can be looked at of a client. */
export function useCardTabs(client: SelectedClient | null) {
  const styles = useStyles();
  const translate = useTranslate();
  const scenes = client
    ? [{ key: 'data', title: translate('labels.posActions.data'), scene: <ClientFacts client={client} /> }]
    : [];
  const tabs: CardTab[] = scenes.map((tab, index) => ({ ...tab, index }));
  return {
    routes: tabs,
    renderScene: ({ route }: { route: CardTab }) => <div className={styles.scene}>{route.scene}</div>,
  };
}
