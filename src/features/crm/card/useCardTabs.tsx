import type { ReactNode } from 'react';
import type { TabRoute } from '@/components/tabs/tabRoute';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { isClientTransferClient } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { ClientCard, SelectedClient } from '@/features/clients/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { ClientCardDataForm } from '../form/ClientCardDataForm';
import type { ClientEditing } from '../form/useClientEditing';
import { ClientSalesHistory } from '../history/ClientSalesHistory';
import { ClientTopProducts } from '../history/ClientTopProducts';
import { WalletPassBox } from '../walletPasses/WalletPassBox';
import { ClientFacts } from './ClientFacts';
import { ClientLoyaltyDiscountsEditor } from './ClientLoyaltyDiscountsEditor';

interface CardTab extends TabRoute {
  scene: ReactNode;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  scene: { flex: 1, minHeight: 0, overflowY: 'auto', padding: sizing.spacing[40] },
}));

/** Who the client is, or the form in which that is changed. */
function ClientData({ client, editing }: { client: SelectedClient; editing: ClientEditing }) {
  const { fields, record, change } = editing;
  return (
    <>
      {!isClientTransferClient(client) && <WalletPassBox card={client} />}
      {record ? (
        <ClientCardDataForm fields={fields} record={record} onChange={change} showErrors />
      ) : (
        <ClientFacts client={client} fields={fields} />
      )}
    </>
  );
}

const Discounts = ({ client, editing: { record, change } }: { client: ClientCard; editing: ClientEditing }) => (
  <ClientLoyaltyDiscountsEditor
    clientCard={record ? (record as unknown as ClientCard) : client}
    inEdit={!!record}
    handleChange={(property, entries) => change({ [property]: entries })}
  />
);

type Scene = [key: string, title: PlainTranslationKey, scene: ReactNode];

/** What was bought in somebody's name says much about them; what they like is for all who serve them. */
function scenesOf(client: SelectedClient, maySeeAll: boolean, editing: ClientEditing): Scene[] {
  const { clientCardId, transferClientId } = client;
  const scenes: Scene[] = [['data', 'labels.posActions.data', <ClientData key="data" {...{ client, editing }} />]];
  const add = (...scene: Scene) => scenes.push(scene);
  if (!isClientTransferClient(client)) {
    add('discounts', 'labels.discounts.title', <Discounts key="discounts" {...{ client, editing }} />);
  }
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
export function useCardTabs(client: SelectedClient | null, editing: ClientEditing) {
  const styles = useStyles();
  const translate = useTranslate();
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const scenes = client ? scenesOf(client, maySeeAll, editing) : [];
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
