/*
 * Walks the user through the questions that apply to one product and, after the last answer, hands
 * the finished row to `confirmRowAdd`. The step views share one `answers` object, which each
 * patches in part, so going back keeps what was entered. Confirming first settles who gets the
 * visits of a service card, which may put a client on the bill, and then builds the price and the
 * master row's fields from the answers. If the buyer can't be settled, the modal stays open with
 * the answers intact.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { StepPoints } from '@/components/dialogs/StepPoints';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { SERVICE_CARD_BUY } from '@/core/constants/codes';
import { addPosErrorLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import { roundMoney } from '@/core/utils/numbers';
import { getDefaultSelectedModifiers } from '@/features/catalog/rules/modifierChoice';
import type { Product } from '@/features/catalog/types';
import { cardOf } from '@/features/clients/rules/client';
import type { ClientCard } from '@/features/clients/types';
import { addClientCardToInvoice } from '@/features/crm/operations/addClientCardToInvoice';
import type { PageOperations } from '../types';
import type { Answers } from './steps';
import { steps } from './steps';
import type { ProductExtraInfoRequest, RowAnswers, SettledRow } from './types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  body: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

/**
 * The typed price counts only where it was asked for: the text "4.50" is parsed to 4.5, rounded
 * and laid over `determinedProps`. Otherwise the row keeps the price settled before the dialog
 * opened.
 */
const priceOf = ({ determinedProps, fieldsToShow }: ProductExtraInfoRequest, { price }: Answers): SettledRow =>
  fieldsToShow.manualPrice
    ? { ...determinedProps, plannedPrice: roundMoney(Number.parseFloat(price)) }
    : determinedProps;

/** What the back office needs to load a client's card with visits. */
const serviceCardFields = ({ productId, days }: Product, { startDate }: Answers, buyer: ClientCard) => ({
  serviceUse: SERVICE_CARD_BUY,
  serviceCard: buyer.card,
  serviceCardDays: days ?? 0,
  serviceCardId: buyer.clientCardId,
  serviceCardProductId: productId,
  serviceStartDate: startDate,
});

function answersForRow(request: ProductExtraInfoRequest, answers: Answers, buyer: ClientCard | null): RowAnswers {
  const { fieldsToShow, product } = request;
  // With a buyer, the service card fields take the place of the request's master row fields; the
  // two are not merged.
  const own = buyer ? serviceCardFields(product, answers, buyer) : request.propsSpecificToMasterRowOnly;
  // Parsed even when no quantity was asked for. The initial '' then gives NaN, which goes nowhere
  // because it is used only under `fieldsToShow.quantity`.
  const quantity = Number.parseFloat(answers.quantity);
  return {
    propsSpecificToMasterRowOnly: fieldsToShow.quantity ? { ...own, quantity, toLogicPrinter: quantity } : own,
    selectedModifiers: answers.modifiers,
    ...(fieldsToShow.askReferenceNo && { referenceNo: answers.referenceNo }),
  };
}

/**
 * Who gets the visits: whoever was chosen here joins the bill first. Null where nobody gets any; nothing when the client
 * couldn't join.
 */
async function buyerOf({ fieldsToShow, invoiceNo }: ProductExtraInfoRequest, { client }: Answers) {
  // `confirm` tells the two empty results apart: null lets the sale go on without card fields,
  // undefined stops it.
  if (!fieldsToShow.serviceCardSale) return null;
  if (!client) return cardOf(store.getState().clientCards.selectedClient) ?? undefined;
  try {
    // Awaited, so that no row is added for a client whose joining has failed.
    await store.dispatch(addClientCardToInvoice(client, { invoiceNo }));
    return client;
  } catch (error) {
    void addPosErrorLog(`The buyer of a service card did not join invoice ${invoiceNo}: ${error}`);
    return undefined;
  }
}

interface ProductMissingInfoModalProps extends Pick<PageOperations, 'confirmRowAdd'> {
  request: ProductExtraInfoRequest;
  onClose: () => void;
}

/** Asks, step by step, what a product still needs before it can be sold. It is there while it is open. */
export function ProductMissingInfoModal({ request, confirmRowAdd, onClose }: ProductMissingInfoModalProps) {
  const styles = useStyles();
  // The list is fixed when the modal mounts, so `at` keeps pointing to the same step even if
  // `request` changes later.
  const [asked] = useState(() => steps.filter(({ isAsked }) => isAsked(request)));
  const [at, setAt] = useState(0);
  // Price and quantity are held as typed text. Modifiers start from the defaults, so a step left
  // untouched still gives a valid choice of defaults.
  const [answers, setAnswers] = useState<Answers>(() => ({
    price: '',
    quantity: '',
    modifiers: getDefaultSelectedModifiers(request.fieldsToShow.modifiers ?? []),
    client: null,
    startDate: null,
    isPeriodValid: false,
    referenceNo: '',
  }));
  const step = asked[at];
  // Stays below the hooks, which must run in the same order on every render.
  if (!step) return null;
  const isOnly = asked.length === 1;
  const isLast = at === asked.length - 1;
  const confirm = async (): Promise<void> => {
    const { product, quantity } = request;
    const buyer = await buyerOf(request, answers);
    if (buyer === undefined) return;
    const row = answersForRow(request, answers, buyer);
    // `quantity` is the request's count, not the typed one, which travels in `row` for the master
    // row alone.
    confirmRowAdd(product, quantity, priceOf(request, answers), row);
    onClose();
  };
  // Holds back the primary button and Enter. The `goOn` given to a step is not held back, so a
  // step that calls it must have its answer ready.
  const isAnswered = step.isAnswered(answers, request);
  // With three steps, 0 and 1 move on and 2 confirms.
  const goOn = isLast ? confirm : () => setAt(at + 1);
  return (
    <ConfirmModal
      visible
      title={request.product.productName}
      translateTitle={false}
      alwaysHideCloseSign
      onClose={onClose}
      onSecondaryPress={at === 0 ? onClose : () => setAt(at - 1)}
      secondaryButtonLabel={at === 0 ? 'labels.button.cancel' : 'labels.button.back'}
      onPrimaryPress={goOn}
      primaryButtonLabel={isLast ? 'labels.button.confirm' : 'labels.button.next'}
      primaryDisabled={!isAnswered}
    >
      <div className={styles.body}>
        {!isOnly && <StepPoints steps={asked} activeStep={at + 1} />}
        <step.View
          request={request}
          answers={answers}
          answer={(change) => setAnswers((held) => ({ ...held, ...change(held) }))}
          onEnter={() => isAnswered && goOn()}
          goOn={goOn}
        />
      </div>
    </ConfirmModal>
  );
}
