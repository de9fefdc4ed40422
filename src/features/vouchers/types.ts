/** A numbered gift card or a ticket, as the back office has it at this moment. */
export interface IssuedVoucher {
  voucherNo: string;
  voucherName?: string;
  /** What it stands for on a bill. */
  productId?: number | null;
  validityStart?: string | null;
  validityEnd?: string | null;
  /** Uses left of a ticket. */
  useTimes?: number | null;
  remainingValue?: number | null;
  originalValue?: number | null;
  /** Less than all that is left may be taken from it. */
  partialUse?: boolean;
  /** A ticket: it is worth what it includes, and counts uses, not money. */
  hasSides?: boolean;
}

/** What the back office says of a gift card that is to go to a phone. The texts are ready to be shown. */
export interface GiftCardPass {
  voucherNo: string;
  name: string;
  balanceLabel: string;
  balanceText: string;
  validUntil?: string | null;
  isEligible: boolean;
  ineligibilityMessage?: string | null;
  hasWalletPass?: boolean;
}

/** From whom a gift card comes that somebody else gets. */
export interface GiftCardGreeting {
  recipientName: string;
  senderName: string;
  senderMessage: string;
}

export interface GiftCardMail {
  voucherNo: string;
  email: string;
  languageCode: string;
  /** Missing when the buyer keeps it. */
  thirdParty?: GiftCardGreeting;
}
