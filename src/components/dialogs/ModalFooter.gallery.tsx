/*
 * Shows the footer of a form's step in three states, with handlers that do nothing, so "busy"
 * comes from `loading` alone.
 */
import { Specimens } from '../gallery/Specimens';
import { ModalFooter } from './ModalFooter';

const press = () => {};

export default function ModalFooterGallery() {
  return (
    <Specimens name="Resting, not ready, busy" inColumn>
      <ModalFooter handleBack={press} handleSave={press} />
      <ModalFooter handleBack={press} handleSave={press} isSaveDisabled />
      <ModalFooter handleBack={press} handleSave={press} loading />
    </Specimens>
  );
}
