import { hostApi } from '@/core/platform/hostApi';
import type { OptionalServices, Services } from '@/core/services';
import { provideService } from '@/core/services';
import { store } from '@/core/store/holder';
import { loseLogin } from '@/features/auth/operations/logOut';
import { manageTokens } from '@/features/auth/operations/tokens';
import { loadInvoices } from '@/features/billing/operations/loadInvoices';
import { sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import { addClientOfIdCard } from '@/features/crm/operations/addClientOfIdCard';
import {
  createAssetsDirectoryIfMissing,
  deleteAsset,
  getAllAssets,
  getAssetPath,
} from '@/features/guestDisplay/assetFiles';
import { selectIsCardUnderWay } from '@/features/payment/selectors';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { setTerminalToEcrMode } from '@/features/terminals/ashburn/application';
import { terminalSetParametersRequest } from '@/features/terminals/ecr/services';
import {
  ensureAdyenSDKForegroundHandler,
  runAdyenSDKInitAfterDataSync,
  runAdyenSDKStartupLifecycle,
  wipeAdyenSDKSession,
} from '@/features/terminals/sdk/lifecycle';
import { isAdyenSDKBundled } from '@/features/terminals/sdk/support';
import { callTMS, removeConnection } from '@/features/terminals/voicecom/service';
import { bookCardTopUp } from '@/features/topUps/operations/bookCardTopUp';
import { cardTerminals } from './cardTerminals';
import { leavePushTopics } from './handheldPush';
import { withdrawPushToken } from './pushMessages';
import { waysOfPaying } from './waysOfPaying';

/** Who answers `service('…')`: all that must be answered, and what this till has of the others. */
const services: Services & Partial<OptionalServices> = {
  callTMS,
  removeTerminalConnection: removeConnection,
  setTerminalToEcrMode,
  isAdyenSDKBundled,
  runAdyenSDKStartupLifecycle,
  ensureAdyenSDKForegroundHandler,
  runAdyenSDKInitAfterDataSync,
  wipeAdyenSDKSession,
  addClientOfIdCard: (invoice, card) => store.dispatch(addClientOfIdCard(invoice, card)),
  bookCardTopUp,
  cardTerminals,
  isCardPaymentActive: () => askingForMoney().isRunning() || selectIsCardUnderWay(store.getState()),
  loadInvoices,
  loseLogin: () => store.dispatch(loseLogin()),
  manageTokens: (record) => store.dispatch(manageTokens(record)),
  sendPendingInvoices,
  unsubscribeFromPushTopics: async () => void (await Promise.all([withdrawPushToken(), leavePushTopics()])),
  terminalSetParametersRequest: () => void store.dispatch(terminalSetParametersRequest()),
  waysOfPaying,
  // A plain browser has no folder for them.
  ...(hostApi && {
    assetFiles: () => ({ createAssetsDirectoryIfMissing, deleteAsset, getAllAssets, getAssetPath }),
  }),
};

/** Gives the function that takes them back again. */
export function provideServices(): () => void {
  const names = Object.keys(services) as (keyof Services)[];
  const takeBack = names.map((name) => provideService(name, services[name] as never));
  return () => {
    for (const take of takeBack) take();
  };
}
