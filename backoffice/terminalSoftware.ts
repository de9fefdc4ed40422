import type { NativeModule, NativeModules } from '@/core/platform/nativeModules';

/** How the next payment or reversal ends. */
export type Ending =
  | 'approved'
  | 'declined'
  /** The card is charged, and the software breaks off without a word. */
  | 'lost';

type Software = Pick<NativeModules, 'VoicecomModule' | 'NetsPaymentModule' | 'TranslinkModule'>;

/** Payment software that runs on terminals beside the till, of three makers, with one box of money. */
export class TerminalSoftware {
  /** In cents, below 0 what went back. */
  readonly moved: number[] = [];
  readonly printed: string[] = [];
  /** What the till asked for, in order. */
  readonly asked: string[] = [];
  /** Every operation that was called, of whichever maker, in order. */
  readonly calls: string[] = [];
  endings: Ending[] = [];
  /** Happens while the guest stands at the terminal, before any money moves. */
  meanwhile: () => Promise<unknown> = async () => {};
  /** The software takes so many requests to close a document before it answers. */
  deafness = 0;
  /** Whose orders the terminal takes, as far as it was told. */
  mode = '';
  readonly openDocuments = new Set<string>();
  /** Nobody puts an identity card in. */
  isWithoutIdCard = false;
  private stopReading = () => {};
  private readonly listeners = new Set<(payload: never) => void>();
  private isCancelled = false;

  /** Tells the till how far the payment is. */
  tell(progress: { eventId: number; customerMessage?: string }): void {
    for (const listener of this.listeners) listener(progress as never);
  }

  private async move<Answer>(cents: number, answer: (isApproved: boolean, id: string) => Answer): Promise<Answer> {
    const ending = this.endings.shift() ?? 'approved';
    this.isCancelled = false;
    await this.meanwhile();
    if (this.isCancelled) throw Object.assign(new Error('Stopped'), { code: 'CANCEL_TRANSACTION' });
    if (ending !== 'declined') this.moved.push(cents);
    if (ending === 'lost') throw Object.assign(new Error('The service has ended'), { code: 'UNEXP_ERROR' });
    return answer(ending === 'approved', `${this.moved.length}`);
  }

  private idCard = (): Promise<void> =>
    new Promise((resolve, reject) => {
      this.stopReading = () => reject(Object.assign(new Error('Stopped'), { code: 'CANCELLED' }));
      if (!this.isWithoutIdCard) resolve();
    });

  private readonly voicecom: Software['VoicecomModule'] = {
    isPoseidronServiceUsable: async () => true,
    startPoseidronService: async () => true,
    unbindPoseidronService: async () => true,
    startSaleTransaction: ({ L_AMOUNT, L_AMOUNT_EXTRA }) => this.voicecomAnswer(L_AMOUNT + L_AMOUNT_EXTRA),
    reverseTransaction: (_id, amount, tip) => this.voicecomAnswer(-amount - tip),
    cancelTransaction: async () => {
      this.isCancelled = true;
    },
    printReceipt: async (text) => void this.printed.push(text),
    printReceiptByTransId: async (id) => void this.printed.push(`copy of ${id}`),
    readIdCard: async () => {
      await this.idCard();
      return {
        B_PROCESS_SUCCESS: true,
        S_FIRST_NAME: 'Mari',
        S_SURNAME: 'Tamm',
        S_ID_CODE: '48503140000',
        S_DOC_NUMBER: 'AA1',
      };
    },
    cancelCardRead: async () => this.stopReading(),
    sendTransactions: async () => ({}),
    callTMS: async () => ({ B_PROCESS_SUCCESS: true }),
  };

  private voicecomAnswer = (cents: number) =>
    this.move(cents, (isApproved, id) => ({
      I_RESULT_CODE: isApproved ? 0 : 116,
      L_TRANS_ID: Number(id),
      I_STAN: Number(id),
      S_CARD_PAN: '411111******1111',
      ...(isApproved && { S_RECEIPT_MERCHANT: 'merchant copy', S_RECEIPT_CUSTOMER: 'guest copy' }),
    }));

  private readonly nets: Software['NetsPaymentModule'] = {
    startSaleRequest: ({ amount, transactionId }) => this.netsAnswer(amount, transactionId),
    startReversalRequest: ({ transactionId, stan }) =>
      this.netsAnswer(-(this.moved[Number(stan) - 1] ?? 0), transactionId),
    startReceiptRequest: async ({ transactionId, stan }) => {
      this.printed.push(`copy of ${stan}`);
      return { transactionId };
    },
    async startPrintRequest({ customMessage }) {
      return { message: customMessage };
    },
    startReadIdCardRequest: async () => {
      await this.idCard();
      return { nameOnCard: 'Anna Maria Tamm', idNumber: '48503140000', cardNumber: 'AA1' };
    },
    cancelReadIdCardRequest: async () => this.stopReading(),
    toggleHybridModeRequest: async (isEnabled) => ({ isEnabled }),
    getHybridModeStatusRequest: async () => ({ isEnabled: false }),
  };

  private netsAnswer = (cents: number, transactionId: string) =>
    this.move(cents, (isApproved, stan) => ({
      transactionId,
      returnCode: isApproved ? '0' : '116',
      description: isApproved ? null : 'Not enough money',
      stan,
    }));

  private readonly translink: Software['TranslinkModule'] = {
    setApplicationMode: async (_key, mode) => {
      this.mode = mode;
    },
    openSaleActivity: (cents, currencyCode, documentNr) => {
      this.openDocuments.add(documentNr);
      this.asked.push(`${cents} ${currencyCode} ${documentNr}`);
      return this.move(cents, (isApproved, id) => ({
        state: isApproved ? 'APPROVED' : 'DECLINED',
        actionCode: isApproved ? '00' : '05',
        operationId: id,
        STAN: id,
        cardPAN: '411111******1111',
        cardName: 'VISA',
        receiptText: '\\mcmerchant copy\\clguest copy',
      }));
    },
    openCloseDocActivity: async (documentNr, operationId) => {
      this.asked.push(`close ${operationId}`);
      this.deafness -= 1;
      if (this.deafness >= 0) throw Object.assign(new Error('No answer'), { code: 'RESPONSE_MISSING' });
      this.openDocuments.delete(documentNr);
    },
    openCloseDayActivity: async (_id, name) => void this.printed.push(`day of ${name}`),
    openPrintTotalsActivity: async (_id, name) => void this.printed.push(`totals of ${name}`),
    openVoidActivity: (id) =>
      this.move(-(this.moved[Number(id) - 1] ?? 0), (_isApproved, operationId) => ({ STAN: operationId, operationId })),
    openPrintTextActivity: async (text) => void this.printed.push(text),
    openPrintReceiptCopyActivity: async (id) => void this.printed.push(`copy of ${id}`),
    openGetDeviceInfoActivity: async () => ({ applicationMode: 'ECR' }),
    isReadyForPaymentActivity: async () => true,
  };

  /** As a terminal's shell lays them on the page. */
  readonly modules: { [Name in keyof Software]: NativeModule<Software[Name]> } = {
    VoicecomModule: this.module(this.voicecom),
    NetsPaymentModule: this.module(this.nets),
    TranslinkModule: this.module(this.translink),
  };

  private module<Operations extends object>(operations: Operations): NativeModule<Operations> {
    const constants = { CONNECTION_EVENT: 'connection', TRANSACTION_EVENT: 'transaction' };
    const noted = new Proxy(operations, {
      get: (target, name, receiver) => {
        this.calls.push(String(name));
        return Reflect.get(target, name, receiver);
      },
    });
    const listen = (event: string, handler: (payload: never) => void) => {
      if (event === constants.TRANSACTION_EVENT) this.listeners.add(handler);
      return () => void this.listeners.delete(handler);
    };
    return { constants, operations: noted as Partial<Operations>, listen };
  }
}
