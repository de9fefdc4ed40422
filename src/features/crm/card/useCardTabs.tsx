import type { ReactNode } from 'react';
import type { TabRoute } from '@/components/tabs/tabRoute';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { SelectedClient } from '@/features/clients/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { ClientSalesHistory } from '../history/ClientSalesHistory';
import { ClientTopProducts } from '../history/ClientTopProducts';

interface CardTab extends TabRoute {
  scene: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  scene: { flex: 1, minHeight: 0, overflowY: 'auto', padding: sizing.spacing[40] },
}));

type Scene = [key: string, title: PlainTranslationKey, scene: ReactNode];

/** What was bought in somebody's name says much about them; what they like is for all who serve them. */
function scenesOf(client: SelectedClient, maySeeAll: boolean, data: ReactNode): Scene[] {
  const { clientCardId, transferClientId } = client;
  const scenes: Scene[] = [['data', 'labels.posActions.data', data]];
  const add = (...scene: Scene) => scenes.push(scene);
  if (clientCardId) {
    const buyer = { clientCardId };
    if (maySeeAll) add('cardHistory', 'labels.posActions.history', <ClientSalesHistory buyer={buyer} />);
    add('historyTop', 'labels.crmHistory.topProducts', <ClientTopProducts buyer={buyer} />);
  }
  if (transferClientId) {
    const buyer = { transferClientId };
    const history = 'labels.crmHistory.businessClientHistory';
    if (maySeeAll) add('businessCardHistory', history, <ClientSalesHistory buyer={buyer} />);
    add('businessTop', 'labels.crmHistory.topProductsBusinessClient', <ClientTopProducts buyer={buyer} />);
  }
  return scenes;
}

/** What can be looked at of a client. */
export function useCardTabs(client: SelectedClient | null, data: ReactNode) {
  const styles = useStyles();
  const translate = useTranslate();
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const scenes = client ? scenesOf(client, maySeeAll, data) : [];
  const routes: CardTab[] = scenes.map(([key, title, scene], index) => ({
    key,
    title: translate(title),
    scene,
    index,
  }));
  return {
    routes,
    renderScene: ({ route }: { route: CardTab }) => <div className={styles.scene}>{route.scene}</div>,
  };
}
