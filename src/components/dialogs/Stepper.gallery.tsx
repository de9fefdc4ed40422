/*
 * Shows a stepper at each of its three steps. Each form keeps its own step, so moving one leaves
 * the others.
 */
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { ThemedText } from '../text/ThemedText';
import { Stepper } from './Stepper';

const steps = ['Company', 'Cashpoint', 'Devices'].map((title) => ({ key: title, title }));

function Form({ first }: { first: number }) {
  // No bounds are checked here: the footer offers no way back at step 1 and no next at step 3.
  const [step, setStep] = useState(first);
  return (
    <Stepper
      steps={steps}
      translateStepTitle={false}
      activeStep={step}
      handleNext={() => setStep(step + 1)}
      handleBack={() => setStep(step - 1)}
      enableCancelBtn
    >
      <ThemedText>Step {step}</ThemedText>
    </Stepper>
  );
}

export default function StepperGallery() {
  return (
    <Specimens name="The first, the second and the last step" inColumn>
      <Form first={1} />
      <Form first={2} />
      <Form first={3} />
    </Specimens>
  );
}
