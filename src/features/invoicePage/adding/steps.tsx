/*
 * Defines the questions a waiter may have to answer before a product can be sold, as an ordered
 * table of steps with their conditions and views. The request alone decides whether a step is
 * asked, while the answers given so far decide whether it is done. The views share one Answers
 * object: each shows its part of it and hands changes back through `answer`. The order matters,
 * since the quantity step works out its sum from a price that may have been typed in the step
 * before.
 */
import type { ReactNode } from 'react';
import { TextInput } from '@/components/inputs/TextInput';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DECIMALS_TO_ROUND, DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { leftHandCurrencies, moneyText, rightHandCurrencies } from '@/core/utils/money';
import { areModifierRequirementsFulfilled } from '@/features/catalog/rules/modifierChoice';
import type { SelectedModifiers } from '@/features/catalog/types';
import type { ClientCard } from '@/features/clients/types';
import { selectCurrencyCode } from '@/features/config/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { ModifierSelectionList } from '../modifiers/ModifierSelectionList';
import { NumberPadStep } from './NumberPadStep';
import { ClientStep, ServiceCardSaleStep } from './serviceCardSteps';
import type { ProductExtraInfoRequest } from './types';

/** What the waiter has answered so far. */
export interface Answers {
  /**
   * Price and quantity stay text as typed, so a half-typed "1." isn't lost; they are parsed only
   * where a number is needed.
   */
  price: string;
  quantity: string;
  modifiers: SelectedModifiers;
  /** Chosen here; else it is the one on the bill. */
  client: ClientCard | null;
  /** Of a service card. */
  startDate: string | null;
  /**
   * The service card step counts as answered by this flag alone; `startDate` isn't looked at
   * there.
   */
  isPeriodValid: boolean;
  referenceNo: string;
}

export interface StepProps {
  request: ProductExtraInfoRequest;
  answers: Answers;
  /**
   * The change is worked out from the answers passed to the function, not from those the view was
   * drawn with, and returns only the fields that differ.
   */
  answer: (change: (answers: Answers) => Partial<Answers>) => void;
  /** The Enter key: goes on, if the step is answered. */
  onEnter: () => void;
  goOn: () => void;
}

export interface Step {
  key: string;
  title: PlainTranslationKey;
  /**
   * Sees no answers, so what is typed in one step can't add or drop another.
   */
  isAsked: (request: ProductExtraInfoRequest) => boolean;
  /**
   * Gets the request as well, because the modifiers can only be judged against the groups that
   * were offered.
   */
  isAnswered: (answers: Answers, request: ProductExtraInfoRequest) => boolean;
  View: (props: StepProps) => ReactNode;
}

const LONGEST_REFERENCE = 20;
/**
 * parseFloat reads the number at the start of the text: "0" and "1." pass, while "" and "-" give
 * NaN and fail.
 */
const isNumber = (text: string): boolean => !Number.isNaN(Number.parseFloat(text));

/**
 * The number pad reports a function from old text to new text, which is applied to the price
 * inside `answer`.
 */
function PriceStep({ answers, answer, onEnter }: StepProps) {
  const currency = useSelector(selectCurrencyCode);
  return (
    <NumberPadStep
      label="labels.productMissingInfoModal.price"
      value={answers.price}
      onChange={(change) => answer(({ price }) => ({ price: change(price) }))}
      onEnter={onEnter}
      decimals={DECIMALS_TO_SHOW}
      before={leftHandCurrencies[currency]}
      after={rightHandCurrencies[currency]}
    />
  );
}

/**
 * Shows the sum under the number pad as the quantity is typed. While there is no number yet, a
 * blank text stands in place of the sum.
 */
function QuantityStep({ request, answers, answer, onEnter }: StepProps) {
  // A planned price wins over a typed one, even when it is 0, because ?? passes over only null and
  // undefined. Without a planned price, a typed "2.50" and a quantity of "3" give 7.5 for the sum.
  const unitPrice = request.determinedProps.plannedPrice ?? Number.parseFloat(answers.price);
  // With an empty quantity the product is NaN, but the sum is drawn only after isNumber has
  // accepted the quantity.
  const sum = moneyText(unitPrice * Number.parseFloat(answers.quantity));
  return (
    <NumberPadStep
      label="labels.quantity"
      value={answers.quantity}
      onChange={(change) => answer(({ quantity }) => ({ quantity: change(quantity) }))}
      onEnter={onEnter}
      decimals={DECIMALS_TO_ROUND}
      allowNegative={false}
      after={request.product.mainUnit}
    >
      {isNumber(answers.quantity) ? (
        <TranslatedText value="labels.webOrders.orderInfo.sum" i18nOptions={{ sum }} />
      ) : (
        <ThemedText> </ThemedText>
      )}
    </NumberPadStep>
  );
}

/**
 * Takes no onEnter, as nothing is typed here.
 */
function ModifiersStep({ request, answers, answer }: StepProps) {
  return (
    <ModifierSelectionList
      modifiers={request.fieldsToShow.modifiers ?? []}
      selectedModifiers={answers.modifiers}
      isProductAdd
      onSelectionChange={(change) => answer(({ modifiers }) => ({ modifiers: change(modifiers) }))}
    />
  );
}

function ReferenceStep({ answers, answer, onEnter }: StepProps) {
  return (
    <TextInput
      label="labels.productMissingInfoModal.referenceNo"
      value={answers.referenceNo}
      onTextChange={(_property, referenceNo) => answer(() => ({ referenceNo }))}
      maxLength={LONGEST_REFERENCE}
      onSubmitEditing={onEnter}
      autoFocus
    />
  );
}

/** In the order in which they are asked. */
export const steps: readonly Step[] = [
  {
    key: 'manualPrice',
    title: 'labels.productMissingInfoModal.price',
    // The flags in MissingInfo are either true or absent, so !! turns an absent one into false.
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.manualPrice,
    isAnswered: ({ price }) => isNumber(price),
    View: PriceStep,
  },
  {
    key: 'quantity',
    title: 'labels.quantity',
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.quantity,
    isAnswered: ({ quantity }) => isNumber(quantity),
    View: QuantityStep,
  },
  {
    key: 'modifiers',
    title: 'labels.modifiers.modalTitle',
    // An empty list of groups is treated like a missing one: there would be nothing to choose
    // from.
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.modifiers?.length,
    isAnswered: ({ modifiers }, { fieldsToShow }) =>
      areModifierRequirementsFulfilled(fieldsToShow.modifiers ?? [], modifiers, true),
    View: ModifiersStep,
  },
  {
    key: 'clientSelection',
    title: 'labels.serviceCards.selectClient',
    // This step and the next both hang on `serviceCardSale`. With { asksClient: true } both are
    // asked, the client first; with { asksClient: false } only the card itself; without the field
    // neither.
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.serviceCardSale?.asksClient,
    isAnswered: ({ client }) => client !== null,
    View: ClientStep,
  },
  {
    key: 'serviceCardSale',
    title: 'labels.serviceCards.serviceCardSale',
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.serviceCardSale,
    isAnswered: ({ isPeriodValid }) => isPeriodValid,
    View: ServiceCardSaleStep,
  },
  {
    key: 'referenceNo',
    title: 'labels.productMissingInfoModal.referenceNo',
    isAsked: ({ fieldsToShow }) => !!fieldsToShow.askReferenceNo,
    // One character isn't enough: "7" keeps the step open, "75" answers it. The input itself stops
    // at LONGEST_REFERENCE.
    isAnswered: ({ referenceNo }) => referenceNo.length >= 2,
    View: ReferenceStep,
  },
];
