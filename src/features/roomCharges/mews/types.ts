/** Texts as the hotel's system sends them. */
export const CustomerClassification = {
  paymasterAccount: 'PaymasterAccount',
  blacklist: 'Blacklist',
  media: 'Media',
  loyaltyProgram: 'LoyaltyProgram',
  previousComplaint: 'PreviousComplaint',
  returning: 'Returning',
  staff: 'Staff',
  friendOrFamily: 'FriendOrFamily',
  topManagement: 'TopManagement',
  important: 'Important',
  veryImportant: 'VeryImportant',
  problematic: 'Problematic',
  cashlist: 'Cashlist',
  disabledPerson: 'DisabledPerson',
  military: 'Military',
} as const;

export type Classification = (typeof CustomerClassification)[keyof typeof CustomerClassification];

export interface MewsRoom {
  id: string;
  /** The number on its door. */
  name: string;
  floorNumber?: string | number | null;
  locationNotes?: string | null;
}

/** Somebody who stays in the hotel, or an account that stands for a group. */
export interface MewsGuest {
  id: string;
  firstName?: string | null;
  lastName?: string | null;
  room?: MewsRoom | null;
  customer?: {
    classifications?: readonly Classification[] | null;
    /** "YYYY-MM-DD" */
    birthDate?: string | null;
    phone?: string | null;
  } | null;
}

export interface MewsOrderItem {
  name: string;
  itemPrice: number;
  /** A whole number. */
  quantity: number;
  vat: number;
  itemId: number;
}

export interface MewsOrder {
  invoiceNo: number;
  sum: number;
  customerId: string;
  clientName: string;
  resourceId?: string;
  roomNumber?: string;
  items: readonly MewsOrderItem[];
}
