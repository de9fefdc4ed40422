import { ShiftReportType } from '@/core/constants/enums';
import type { UserRights } from '@/features/users/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { ReportKind } from '../types';

interface ReportTab {
  key: ReportKind;
  title: PlainTranslationKey;
}

export const isPosReport = (kind: ReportKind | undefined): boolean =>
  kind === ShiftReportType.posSalesReport || kind === ShiftReportType.posPaymentReport;

export const isSalesReport = (kind: ReportKind | undefined): boolean =>
  kind === ShiftReportType.salesReport || kind === ShiftReportType.posSalesReport;

export const seesAllUsers = (rights: UserRights): boolean => !!rights.AllUsersReports;

/** The reports that somebody may read, of the shifts that there are. */
export function getReportRoutes(rights: UserRights, hasUserShifts: boolean, hasPosShift: boolean): ReportTab[] {
  const seesPayments = !!rights.CashierShiftByPayments || seesAllUsers(rights);
  const seesSales = !!rights.SaleReport;
  const { salesReport, paymentReport, posSalesReport, posPaymentReport } = ShiftReportType;
  const tabs: (ReportTab & { isOffered: boolean })[] = [
    { key: salesReport, title: 'labels.shifts.shift', isOffered: seesSales && hasUserShifts },
    { key: paymentReport, title: 'labels.payment.paymentTypes', isOffered: seesPayments && hasUserShifts },
    { key: posSalesReport, title: 'labels.shifts.shiftReport.posShiftReport', isOffered: seesSales && hasPosShift },
    {
      key: posPaymentReport,
      title: 'labels.shifts.paymentsReport.posPaymentReport',
      isOffered: seesPayments && hasPosShift,
    },
  ];
  return tabs.flatMap(({ isOffered, ...tab }) => (isOffered ? tab : []));
}
