import type { ComponentType } from 'react';
import type { ArtProps } from '@/components/art/Art';
import type { IconName } from '@/components/icons/glyphs';
import type { PlainTranslationKey } from '@/translations/key';

/** What a button of a bill looks like, and where it stands. */
export interface ButtonDescription {
  translation?: PlainTranslationKey;
  posIcon?: IconName;
  customIconComponent?: ComponentType<ArtProps>;
  /** A picture of somebody else's, which shows the name; `name` is for those who can't see it. */
  customIcon?: 'ForusApp';
  name?: PlainTranslationKey;
  /** In the drawer it stands under the tiles. */
  isFooterButton?: boolean;
  isDangerousAction?: boolean;
  /** Only the function panel has it. */
  hideFromDrawer?: boolean;
  /** Opens the payment of this type. */
  paymentType?: number;
  /** Is called like its payment type. */
  usePaymentDescription?: boolean;
  /** Only for users who have this right. */
  right?: string | number;
}

/** A button of the drawer; `objectId` is one of `ActionButtonId`, as on the panel. */
export interface DrawerButton extends ButtonDescription {
  objectId: number;
}

/** What the buttons of a bill set off; the bill's page gives it. A button whose action is missing isn't shown. */
export interface InvoiceActions {
  addNewInvoice(): void;
  printTempBill(): void;
  openInvoiceFeature(): void;
  openEditTable(): void;
  submitInvoice(): void;
  openInvoiceManualDiscounts(): void;
  openInvoiceSplit(): void;
  voidInvoice(): void;
  openCRMDrawer(): void;
  openCancelPayments(): void;
  readClientIdCard(): void;
  logoutFromSuperUser(): void;
  openSuperUserLoginModal(): void;
  openCashDrawer(): void;
  openGiftCardModal(): void;
  openMealCourseToKitchen(): void;
  openPriceClassModal(): void;
  openDiscountCodesModal(): void;
  openInvoiceQrCode(): void;
  createPrivateClient(): void;
  createTransferClient(): void;
  openEditStatistics(): void;
  openClientCameraScan(): void;
  openAlterServiceChargeModal(): void;
  openForusAppCrmModal(): void;
  logOut(): void;
  openPaymentView(paymentTypeId: number): void;
}
