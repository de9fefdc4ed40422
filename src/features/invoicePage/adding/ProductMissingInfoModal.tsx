import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { StepPoints } from '@/components/dialogs/StepPoints';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_SHOW } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import { getDefaultSelectedModifiers } from '@/features/catalog/rules/modifierChoice';
import type { PageOperations } from '../types';
import type { Answers } from './steps';
import { steps } from './steps';
import type { ProductExtraInfoRequest, RowAnswers, SettledRow } from './types';

const useStyles = makeThemedStyles(({ sizing }) => ({
  body: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

const priceOf = ({ determinedProps, fieldsToShow }: ProductExtraInfoRequest, { price }: Answers): SettledRow =>
  fieldsToShow.manualPrice
    ? { ...determinedProps, plannedPrice: precisionRound(Number.parseFloat(price), DECIMALS_TO_SHOW) }
    : determinedProps;

function answersForRow(request: ProductExtraInfoRequest, answers: Answers): RowAnswers {
  const { fieldsToShow, propsSpecificToMasterRowOnly: own } = request;
  const quantity = Number.parseFloat(answers.quantity);
  return {
    propsSpecificToMasterRowOnly: fieldsToShow.quantity ? { ...own, quantity, toLogicPrinter: quantity } : own,
    selectedModifiers: answers.modifiers,
    ...(fieldsToShow.askReferenceNo && { referenceNo: answers.referenceNo }),
  };
}

interface ProductMissingInfoModalProps extends Pick<PageOperations, 'confirmRowAdd'> {
  request: ProductExtraInfoRequest;
  onClose: () => void;
}

/** Asks, step by step, what a product still needs before it can be sold. It is there while it is open. */
export function ProductMissingInfoModal({ request, confirmRowAdd, onClose }: ProductMissingInfoModalProps) {
  const styles = useStyles();
  const [asked] = useState(() => steps.filter(({ isAsked }) => isAsked(request)));
  const [at, setAt] = useState(0);
  const [answers, setAnswers] = useState<Answers>(() => ({
    price: '',
    quantity: '',
    modifiers: getDefaultSelectedModifiers(request.fieldsToShow.modifiers ?? []),
    referenceNo: '',
  }));
  const step = asked[at];
  if (!step) return null;
  const isOnly = asked.length === 1;
  const isLast = at === asked.length - 1;
  const confirm = () => {
    const { product, quantity } = request;
    confirmRowAdd(product, quantity, priceOf(request, answers), answersForRow(request, answers));
    onClose();
  };
  const isAnswered = step.isAnswered(answers, request);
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
        />
      </div>
    </ConfirmModal>
  );
}
