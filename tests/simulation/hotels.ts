import { PaymentTypeId } from '@/core/constants/enums';
import { latin1Decode, latin1Encode } from '@/core/platform/hotellinxExchange';
import type { TcpConnection } from '@/core/platform/tcpClient';
import { precisionRound } from '@/core/utils/numbers';
import { getInvoicePaidAmount, getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { showPayment } from '@/features/payment/entry/shownPayment';
import { isInSync, submitWhatIsLeft } from '@/features/payment/operations/sync';
import type { PaymentAmounts } from '@/features/payment/types';
import { chargeRoomWithHotellinx } from '@/features/roomCharges/hotellinx/charge';
import { chargeMewsGuest } from '@/features/roomCharges/mews/charge';
import { chargeOperaReservation } from '@/features/roomCharges/opera/charge';
import { payAnotherWay } from '@/features/roomCharges/operations/chargeRoom';
import { tryAgain } from '@/features/roomCharges/operations/tryAgain';
import { selectBillsWithOpenCharge, selectUnconfirmedTransfer } from '@/features/roomCharges/selectors';
import type { HotelSystem } from '@/features/roomCharges/types';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill } from '../../backoffice/bills';
import { HotelBooks } from '../../backoffice/hotel';
import type { Dice } from './dice';
import type { Machine } from './machine';
import { Connection } from './printers';
import type { SimulatedTime } from './time';

const ROOM = '7';
const GUEST = { guestId: 'g1', firstName: 'Ines', lastName: 'Holm' };
const NAME = 'Ines Holm';
const SYSTEMS: readonly HotelSystem[] = ['hotellinx', 'mews', 'opera'];
/** So long a request may still be on its way to the hotel. */
const LONGEST_REQUEST = 120_000;

export const isByRoom = ({ paymentType }: Pick<InvoicePayment, 'paymentType'>): boolean =>
  paymentType === PaymentTypeId.hotelPay;

type Confirm = (amounts: PaymentAmounts) => void;

/** The hotel above the restaurant, what its system charges to the one room, and what the cashiers make of it. */
export class Hotels {
  private readonly books = new HotelBooks((room) => (room === ROOM ? [NAME] : undefined));
  private readonly system: HotelSystem;
  /** Whose bill each transfer was for. */
  private readonly transfers = new Map<string, number>();
  /** Of their rooms a cashier has said what wasn't so. */
  private readonly misjudged = new Set<number>();
  private lastArrival = 0;
  private isCalm: boolean;

  constructor(
    private readonly time: SimulatedTime,
    private readonly dice: Dice,
    isFaultless: boolean,
    private readonly tell: (line: string) => void,
  ) {
    this.isCalm = isFaultless;
    this.system = dice.pick(SYSTEMS) ?? 'hotellinx';
  }

  /** Guests of the hotel, as the back office knows them. */
  furnish({ tables }: BackOffice): void {
    tables.put('hotelRooms', ROOM, { roomId: ROOM, name: ROOM, floorNumber: 1, locationNotes: '' });
    const more = { roomId: ROOM, birthDate: '', phone: '', classifications: [] };
    tables.put('hotelGuests', GUEST.guestId, { ...GUEST, ...more });
  }

  /** A till asks the hotel itself. */
  readonly connect = (): TcpConnection => {
    const { dice, time, books } = this;
    const fails = (share: number) => dice.happens(share) && !this.isCalm;
    const connection = new Connection(time, (bytes) => {
      const frame = latin1Decode(bytes);
      const isRequestLost = fails(0.1);
      const say = time.here((answer: string) => {
        connection.tell('data', dice.between(5, fails(0.1) ? 50_000 : 500), latin1Encode(answer));
      });
      const arrive = () => {
        if (isRequestLost) return;
        const answer = books.answer(frame, fails(0.1) ? '2004' : undefined);
        this.tell(`hotel: ${frame.slice(8, 12)} ${frame.slice(44, 50)}, ${answer.slice(50, 54)}`);
        if (!fails(0.25)) say(answer);
      };
      // One after the other, as they were sent.
      this.lastArrival = Math.max(this.lastArrival + 1, time.now() + dice.between(5, 2000));
      time.later(arrive, this.lastArrival - time.now());
      if (fails(0.2)) connection.tell('close', dice.between(5, 3000));
    });
    if (fails(0.05)) connection.tell('error', 5);
    else connection.tell('connect', 5);
    return connection;
  };

  calmDown(): void {
    this.isCalm = true;
  }

  private charge({ store }: Machine, header: Invoice): void {
    const { invoiceNo } = header;
    if (this.system === 'hotellinx') {
      const transactionId = String(this.transfers.size).padStart(6, '0');
      this.transfers.set(transactionId, invoiceNo);
      const choice = { details: { hotelId: 1, room: ROOM }, transactionId, guest: { guestNo: 1, name: NAME } };
      void store.dispatch(chargeRoomWithHotellinx(header, choice));
    } else if (!isInSync(header)) {
      store.dispatch(submitWhatIsLeft(invoiceNo));
    } else if (this.system === 'mews') {
      void store.dispatch(chargeMewsGuest(header, { id: GUEST.guestId, ...GUEST }, { id: ROOM, name: ROOM }));
    } else {
      const reservation = { reservationId: GUEST.guestId, roomId: ROOM, guestName: NAME };
      void store.dispatch(chargeOperaReservation(header, reservation));
    }
  }

  /** The bill goes on the room, or what is open about that is settled; false when the guest pays otherwise. */
  pays(machine: Machine, header: Invoice, confirmPayment: Confirm): boolean {
    const { invoiceNo, payments } = header;
    const open = selectUnconfirmedTransfer(machine.store.getState(), invoiceNo);
    if (!open && (payments.length > 0 || getToPaySum(header) <= 0 || !this.dice.happens(0.15))) return false;
    const leavePage = showPayment({ invoiceNo, confirmPayment });
    this.time.setTimeout(leavePage, this.dice.between(100, 100_000));
    if (open) void this.settle(machine, invoiceNo);
    else this.charge(machine, header);
    return true;
  }

  /** More than what stands on the bill: the other till may have charged the same guest for it. */
  private isCharged(invoiceNo: number, { office }: Machine['world']): boolean {
    const booked = office.tables.get('bills', invoiceNo)?.header.payments.filter(isByRoom) ?? [];
    return (this.chargedFor(office).get(invoiceNo) ?? 0) !== getInvoicePaidAmount(booked);
  }

  /** Tries again, or asks at the reception, where somebody may look at the wrong account. */
  private async settle(machine: Machine, invoiceNo: number): Promise<void> {
    const { store, world } = machine;
    const charge = selectUnconfirmedTransfer(store.getState(), invoiceNo);
    if (!charge) return;
    // Also what was tried again may still be under way.
    const isOld = this.time.now() - Math.max(charge.sentAt, this.lastArrival) > LONGEST_REQUEST;
    const isCharged = this.isCharged(invoiceNo, world);
    const isWrong = this.dice.happens(0.05) && !this.isCalm;
    if (!isOld || (isCharged && !isWrong) || this.dice.happens(0.5)) {
      await store.dispatch(tryAgain(invoiceNo));
      return;
    }
    if (isCharged) this.misjudged.add(invoiceNo);
    machine.tell(`says that the room was not charged for bill ${invoiceNo}`);
    store.dispatch(payAnotherWay(invoiceNo));
  }

  /** All that is still open when the evening is over. */
  async settleAll(machine: Machine): Promise<void> {
    const open = selectBillsWithOpenCharge(machine.store.getState());
    for (const invoiceNo of open) {
      await machine.store.dispatch(tryAgain(invoiceNo));
      if (!this.isCharged(invoiceNo, machine.world)) machine.store.dispatch(payAnotherWay(invoiceNo));
    }
  }

  private chargedFor({ tables }: BackOffice): Map<number, number> {
    const sums = new Map<number, number>();
    const add = (invoiceNo: number, sum: number) =>
      sums.set(invoiceNo, precisionRound((sums.get(invoiceNo) ?? 0) + sum, 2));
    for (const { invoiceNo, sum } of tables.all('roomCharges')) add(invoiceNo, sum);
    for (const { transactionId, cents } of this.books.postings)
      add(this.transfers.get(transactionId) ?? 0, cents / 100);
    return sums;
  }

  /** Rooms that were charged and whose bill doesn't have it, or has it twice, and nobody was told. */
  *problems(
    office: BackOffice,
    machines: readonly Machine[],
    bills: readonly Bill[],
    isNamed: (invoiceNo: number) => boolean,
  ): Generator<string> {
    const charged = this.chargedFor(office);
    const booked = new Map(
      bills.map(({ header }) => [header.invoiceNo, getInvoicePaidAmount(header.payments.filter(isByRoom))]),
    );
    for (const invoiceNo of new Set([...charged.keys(), ...booked.keys()])) {
      const [paid = 0, taken = 0] = [booked.get(invoiceNo), charged.get(invoiceNo)];
      if (paid === taken || isNamed(invoiceNo) || this.misjudged.has(invoiceNo)) continue;
      yield `the room was charged ${taken} for bill ${invoiceNo}, and ${paid} stands on it`;
    }
    for (const { cashpointId, store } of machines) {
      const open = selectBillsWithOpenCharge(store.getState());
      if (open.length > 0) yield `till ${cashpointId} still asks whether rooms were charged for ${open}`;
    }
  }
}
