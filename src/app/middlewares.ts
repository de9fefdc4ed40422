import { offlineQueueMiddleware } from '@/core/outbox/queueMiddleware';
import type { Middleware } from '@/core/store/middleware';
import { runThunks } from '@/core/store/middleware';
import { advertisementMiddleware } from '@/features/config/middleware';
import { invoiceCalculationTrackerMiddleware } from '@/features/invoice/middlewares/calculationTracker';
import { connectionMiddleware } from '@/features/invoice/middlewares/connection';
import { discountsMiddleWare } from '@/features/invoice/middlewares/discounts';
import { invoiceSumMiddleWare } from '@/features/invoice/middlewares/sums';
import { kitchenDisplayMiddleware } from '@/features/kds/middleware';
import { loggerMiddleware } from '@/features/logs/loggerMiddleware';
import { waiterLanguageMiddleware } from '@/features/waiter/middleware';
import { webOrdersMiddleware } from '@/features/webOrders/middleware';

/** An action passes them in this order: each sees it before the next one, and its result after. */
export const middlewares: readonly Middleware[] = [
  discountsMiddleWare,
  invoiceSumMiddleWare,
  loggerMiddleware,
  webOrdersMiddleware,
  kitchenDisplayMiddleware,
  advertisementMiddleware,
  waiterLanguageMiddleware,
  offlineQueueMiddleware,
  connectionMiddleware,
  invoiceCalculationTrackerMiddleware,
  runThunks,
];
