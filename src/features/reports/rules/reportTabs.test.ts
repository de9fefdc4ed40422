import { expect, test } from 'vitest';
import { getReportRoutes } from './reportTabs';

test.each([
  [{ SaleReport: true }, false, true, ['posSalesReport']],
  [{ CashierShiftByPayments: true }, true, true, ['paymentReport', 'posPaymentReport']],
  [{ AllUsersReports: true, SaleReport: true }, true, false, ['salesReport', 'paymentReport']],
  [{}, true, true, []],
])('with %j, a shift of theirs: %s, one of the till: %s', (rights, hasUserShifts, hasPosShift, keys) => {
  expect(getReportRoutes(rights, hasUserShifts, hasPosShift).map(({ key }) => key)).toEqual(keys);
});
