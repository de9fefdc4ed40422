import { SegmentedSwitch } from '@/components/controls/SegmentedSwitch';
import { useTranslate } from '@/translations/useTranslate';

interface PlanSwitchProps {
  isOnPlan: boolean;
  onChange: (isOnPlan: boolean) => void;
}

/** The tables as a list, or as they stand in their rooms. */
export function PlanSwitch({ isOnPlan, onChange }: PlanSwitchProps) {
  const translate = useTranslate();
  return (
    <SegmentedSwitch
      value={isOnPlan}
      handleChange={onChange}
      options={[
        { value: false, label: translate('labels.chooseTable.list') },
        { value: true, label: translate('labels.chooseTable.plan') },
      ]}
    />
  );
}
