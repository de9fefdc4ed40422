/*
 * Puts a form in steps together: the points above, the caller's content, and a footer whose
 * buttons depend on the step. The active step belongs to the caller: back and next only call its
 * handlers, and the new number comes down again as `activeStep`. Confirming goes through
 * `useConfirm`, so it can't run twice at once.
 */
import type { ReactNode } from 'react';
import { Button } from '../buttons/Button';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { StepTitles } from './StepPoints';
import { StepPoints } from './StepPoints';
import { useConfirm } from './useConfirm';

interface StepperFooterProps {
  /** From 1. */
  activeStep: number;
  handleBack?: () => void;
  handleNext?: () => void;
  nextDisabled?: boolean;
  hideNextButton?: boolean;
  /** A promise that it answers keeps the button from being pressed again until it has settled. */
  onConfirm?: () => unknown;
  confirmDisabled?: boolean;
  /** The first step has a button that leaves the form. */
  enableCancelBtn?: boolean;
  onCancel?: () => void;
}

export type StepperProps = StepTitles &
  StepperFooterProps & {
    /**
     * Without the footer the caller has to offer its own way through the steps.
     */
    hideFooter?: boolean;
    /** The dialog around it lays it out. */
    usedInModal?: boolean;
    style?: string;
    stepPointsRowStyles?: string;
    children?: ReactNode;
  };

const useStyles = makeThemedStyles(({ sizing }) => ({
  frame: { display: 'flex', flexDirection: 'column', width: '100%', minWidth: 0, minHeight: 0, marginInline: 'auto' },
  footer: {
    display: 'flex',
    flexShrink: 0,
    justifyContent: 'flex-end',
    gap: sizing.spacing[50],
    paddingTop: sizing.modal.footerPaddingTop,
  },
  atStart: { marginInlineEnd: 'auto' },
}));

/**
 * Past the first step this leads back; on the first it cancels, if that is enabled, and otherwise
 * nothing is drawn.
 */
function BackButton({ activeStep, handleBack, enableCancelBtn, onCancel, maxWidth }: StepperFooterProps & Wide) {
  const styles = useStyles();
  // The automatic margin pushes this button to the start and the others to the end. When it is
  // missing, the footer's `flex-end` still keeps them there.
  const look = { type: 'secondary', maxWidth, style: styles.atStart } as const;
  if (activeStep > 1) {
    return (
      <Button
        {...look}
        label="labels.button.back"
        leftIcon="chevron-left"
        onPress={handleBack}
        testID="modal-back-button"
      />
    );
  }
  return enableCancelBtn ? (
    <Button {...look} label="labels.button.cancel" onPress={onCancel} testID="modal-cancel-button" />
  ) : null;
}

interface Wide {
  maxWidth: boolean;
}

/**
 * Of three steps, 1 and 2 have a next button and 3 the confirming one. A form of a single step
 * confirms at once. `hideNextButton` has no say over the confirming button.
 */
function Footer({ stepCount, ...step }: StepperFooterProps & { stepCount: number }) {
  const styles = useStyles();
  const maxWidth = useDeviceType() === DeviceType.Mobile;
  // Called at every step, though only the last one draws its button, since a hook can't depend on
  // a condition.
  const confirm = useConfirm(step.onConfirm);
  return (
    <footer className={styles.footer}>
      <BackButton {...step} maxWidth={maxWidth} />
      {step.activeStep < stepCount && !step.hideNextButton && (
        <Button
          type="secondary"
          label="labels.button.next"
          rightIcon="chevron-right"
          onPress={step.handleNext}
          disabled={step.nextDisabled}
          maxWidth={maxWidth}
          testID="modal-next-button"
        />
      )}
      {step.activeStep === stepCount && (
        <Button
          label="labels.button.confirm"
          onPress={confirm.onPress}
          loading={confirm.isRunning}
          disabled={step.confirmDisabled}
          maxWidth={maxWidth}
          testID="modal-confirm-button"
        />
      )}
    </footer>
  );
}

/** A form in steps: where one stands, the step itself, and the way on. */
export function Stepper({
  hideFooter = false,
  usedInModal = false,
  style,
  stepPointsRowStyles,
  children,
  ...form
}: StepperProps) {
  const styles = useStyles();
  const { steps, translateStepTitle, ...step } = form;
  // Taken apart, the flag and the titles lose the tie between their types, and the cast restores
  // it. A flag left out stays undefined here and becomes true in `StepPoints`.
  const titles = { steps, translateStepTitle } as StepTitles;
  const content = (
    <>
      <StepPoints {...titles} activeStep={step.activeStep} style={stepPointsRowStyles} />
      {children}
      {!hideFooter && <Footer {...step} stepCount={steps.length} />}
    </>
  );
  // In a dialog the three parts become direct children of its layout, and `style` has no frame to
  // go to.
  return usedInModal ? content : <div className={cx(styles.frame, style)}>{content}</div>;
}
