import type { Routes } from './call';
import { phonePaymentRoutes } from './phonePayments';
import { accessRoutes } from './routes/access';
import { billRoutes } from './routes/bills';
import { businessRegisterRoutes } from './routes/businessRegister';
import { cashpointRoutes } from './routes/cashpoints';
import { catalogRoutes } from './routes/catalog';
import { clientRoutes } from './routes/clients';
import { closedBillRoutes } from './routes/closedBills';
import { configurationRoutes } from './routes/configuration';
import { deviceRoutes } from './routes/devices';
import { floorRoutes } from './routes/floor';
import { giftCardRoutes } from './routes/giftCards';
import { giftoRoutes } from './routes/gifto';
import { hotelRoutes } from './routes/hotels';
import { keyboardRoutes } from './routes/keyboards';
import { kitchenRoutes } from './routes/kitchen';
import { logRoutes } from './routes/logs';
import { mediaRoutes } from './routes/media';
import { partnerAppRoutes } from './routes/partnerApp';
import { paymentRoutes } from './routes/payments';
import { priceRoutes } from './routes/prices';
import { receiptRoutes } from './routes/receipts';
import { saleOrderRoutes } from './routes/saleOrders';
import { serviceCardRoutes } from './routes/serviceCards';
import { shiftRoutes } from './routes/shifts';
import { storeRoutes } from './routes/stores';
import { surveyRoutes } from './routes/surveys';
import { userRoutes } from './routes/users';
import { versionRoutes } from './routes/versions';
import { walletPassRoutes } from './routes/walletPasses';
import { webOrderRoutes } from './routes/webOrders';
import { zatcaRoutes } from './routes/zatca';

/** Everything that the back office answers, by area. */
export const routes: Routes = {
  ...accessRoutes,
  ...billRoutes,
  ...businessRegisterRoutes,
  ...cashpointRoutes,
  ...catalogRoutes,
  ...clientRoutes,
  ...closedBillRoutes,
  ...configurationRoutes,
  ...mediaRoutes,
  ...deviceRoutes,
  ...floorRoutes,
  ...giftCardRoutes,
  ...hotelRoutes,
  ...giftoRoutes,
  ...keyboardRoutes,
  ...kitchenRoutes,
  ...logRoutes,
  ...partnerAppRoutes,
  ...paymentRoutes,
  ...phonePaymentRoutes,
  ...priceRoutes,
  ...receiptRoutes,
  ...saleOrderRoutes,
  ...serviceCardRoutes,
  ...shiftRoutes,
  ...storeRoutes,
  ...surveyRoutes,
  ...userRoutes,
  ...versionRoutes,
  ...walletPassRoutes,
  ...webOrderRoutes,
  ...zatcaRoutes,
};
