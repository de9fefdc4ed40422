import { FadeModal } from '@/components/dialogs/FadeModal';
import { CameraBarcodeScanner } from './CameraBarcodeScanner';

interface BarcodeScannerModalProps {
  open: boolean;
  onClose: () => void;
  onScan: (code: string) => void;
  /** Closes with the first code. */
  isAutoCloseNeeded?: boolean;
}

/** The camera fills the screen until it has read a code. Drawn only where `useHasCamera` finds one. */
export const BarcodeScannerModal = ({ open, ...scanner }: BarcodeScannerModalProps) => (
  <FadeModal visible={open} onDismiss={scanner.onClose}>
    {open && <CameraBarcodeScanner {...scanner} />}
  </FadeModal>
);
