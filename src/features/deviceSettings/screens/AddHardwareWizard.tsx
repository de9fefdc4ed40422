import { useMemo, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Stepper } from '@/components/dialogs/Stepper';
import type { IconName } from '@/components/icons/glyphs';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { deviceFacts, deviceModels } from '@/features/devices/facts';
import { filterAddableHardwareDeviceOptions } from '@/features/devices/rules/addableModels';
import type { HardwareTypeValue } from '@/features/devices/rules/hardwareTypes';
import {
  getDeviceTypeTitle,
  HARDWARE_ADD_STEPS,
  HARDWARE_TYPE_ICONS,
  HardwareTypeOptions,
} from '@/features/devices/rules/hardwareTypes';
import { getDeviceIconName, getTitleKey } from '@/features/devices/rules/titles';
import { useAdyenSDKModuleStatus } from '@/features/terminals/sdk/useAdyenSDKModuleStatus';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { selectAddableContext } from '../selectors';
import type { FindForm } from '../types';

interface AddHardwareWizardProps {
  findForm: FindForm;
  open: boolean;
  onClose: () => void;
}

const AddHardwareStep = { SelectType: 1, SelectDevice: 2, AddDeviceParameters: 3 } as const;

interface Choice {
  step: number;
  type: HardwareTypeValue | null;
  model: number | null;
}

const START: Choice = { step: AddHardwareStep.SelectType, type: null, model: null };

const useStyles = makeThemedStyles(({ sizing }) => ({
  frame: { flex: '0 1 auto', marginInline: -6 },
  step: {
    display: 'flex',
    flexDirection: 'column',
    gap: 16,
    // Room for the focus ring of what touches the edge.
    padding: `${sizing.spacing[50]}px 6px 6px`,
    // A field that is reached by the Tab key doesn't stay behind the buttons of the last step.
    scrollPaddingBottom: 90,
  },
  option: { flexShrink: 0 },
}));

interface OptionsProps<V> {
  options: readonly V[];
  chosen: V | null;
  describe: (option: V) => { title: PlainTranslationKey; icon: IconName };
  choose: (option: V) => void;
}

function Options<V extends number>({ options, chosen, describe, choose }: OptionsProps<V>) {
  const styles = useStyles();
  const translate = useTranslate();
  return options.map((option) => {
    const { title, icon } = describe(option);
    return (
      <SelectableListItem
        key={option}
        title={translate(title)}
        icon={icon}
        selected={option === chosen}
        hideUnselectedMarker
        style={styles.option}
        onSelect={() => choose(option)}
      />
    );
  });
}

/** The models of a type that the cashpoint lacks, or why there are none. */
function useAddableModels(type: HardwareTypeValue | null, findForm: FindForm) {
  const context = useSelector(selectAddableContext);
  return useMemo(() => {
    const usable = deviceModels.filter(
      ({ type: each, model }) => each === type && context.supportedDevices[model] && findForm(model),
    );
    const models = filterAddableHardwareDeviceOptions(
      usable.map(({ model }) => model),
      context,
    );
    const none = usable.length > 0 ? 'labels.hardware.allHardwareAdded' : 'labels.hardware.deviceCanNotBeUsed';
    return { models, none } as const;
  }, [type, findForm, context]);
}

function Parameters({ model, findForm, onBack, onDone }: Record<'onBack' | 'onDone', () => void> & NewModel) {
  const Form = findForm(model);
  // The form keeps what is typed into it; the record that it begins with stays the same meanwhile.
  const device = useMemo(() => ({ deviceId: model, ...deviceFacts(model)?.baseConfig }), [model]);
  const footer = { editable: false, deletable: false, openDeleteConfirmationModal: onBack };
  return (
    Form && <Form device={device} isAdd handleBack={onBack} onExitEdit={onDone} footerButtonsRequiredProps={footer} />
  );
}

interface NewModel {
  model: number;
  findForm: FindForm;
}

/** Adds a device in three steps: what it is, which model, and how it is connected. */
export function AddHardwareWizard({ findForm, open, onClose }: AddHardwareWizardProps) {
  const styles = useStyles();
  const [{ step, type, model }, setChoice] = useState(START);
  const [wasOpen, setWasOpen] = useState(open);
  if (open !== wasOpen) {
    setWasOpen(open);
    // While it fades out it shows what was done, however soon it is opened again.
    if (open) setChoice(START);
  }
  const { models, none } = useAddableModels(type, findForm);
  const isSdkNeeded = model !== null && !!deviceFacts(model)?.needsSdk;
  const module = useAdyenSDKModuleStatus(isSdkNeeded, 'labels.hardware.adyenSdkModuleDownloading');
  const goTo = (next: number): void => setChoice((choice) => ({ ...choice, step: next }));
  const isLastStep = step === AddHardwareStep.AddDeviceParameters;
  return (
    <ConfirmModal
      visible={open}
      title={isLastStep && model !== null ? getTitleKey(model) : 'labels.hardware.selectNewHardware'}
      dismissable={false}
      alwaysShowClose
      onClose={onClose}
      scrollContent={false}
    >
      <Stepper
        usedInModal
        steps={HARDWARE_ADD_STEPS}
        activeStep={step}
        hideFooter={isLastStep}
        handleBack={() => goTo(step - 1)}
        handleNext={() => goTo(step + 1)}
        nextDisabled={step === AddHardwareStep.SelectType ? type === null : model === null || module.blocked}
      >
        <FadedScroll key={step} containerStyle={styles.frame} style={styles.step} fadeSize={isLastStep ? 0 : undefined}>
          {step === AddHardwareStep.SelectType && (
            <Options
              options={HardwareTypeOptions}
              chosen={type}
              describe={(option) => ({ title: getDeviceTypeTitle(option), icon: HARDWARE_TYPE_ICONS[option] })}
              choose={(chosen) => setChoice({ ...START, type: chosen })}
            />
          )}
          {step === AddHardwareStep.SelectDevice && (
            <Options
              options={models}
              chosen={model}
              describe={(option) => ({ title: getTitleKey(option), icon: getDeviceIconName(option) })}
              choose={(chosen) => setChoice({ step, type, model: chosen })}
            />
          )}
          {step === AddHardwareStep.SelectDevice && models.length === 0 && <TranslatedText value={none} />}
          {step === AddHardwareStep.SelectDevice && module.blocked && (
            <ThemedText accent={module.isError ? 'error' : 'secondary'}>{module.message}</ThemedText>
          )}
          {isLastStep && model !== null && (
            <Parameters
              model={model}
              findForm={findForm}
              onBack={() => goTo(AddHardwareStep.SelectDevice)}
              onDone={onClose}
            />
          )}
        </FadedScroll>
      </Stepper>
    </ConfirmModal>
  );
}
