/*
 * Turns a card held to a reader into a client card id and hands it to onVisitor. Magnet and
 * distance readers give a card number that goes through lookUp, an identity card goes to
 * requestClientCard with its identification code, and both ways end in take.
 */
import { addPosErrorLog } from '@/core/log/appLogger';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { searchClientByCardNo } from '@/features/crm/operations/findCard';
import { useHasOwnReader } from '@/features/crm/reading/useCardReading';
import { useDistanceReaderCardRead } from '@/features/devices/readers/useDistanceReaderCardRead';
import { useIdCardReader } from '@/features/devices/readers/useIdCardReader';
import { useMagnetCardReader } from '@/features/devices/readers/useMagnetCardReader';

interface CardReadsProps {
  onVisitor: (clientCardId: number) => void;
}

/** Whoever comes in holds their card to the reader. It draws nothing. */
export function CardReads({ onVisitor }: CardReadsProps) {
  const hasIdCardReader = useHasOwnReader();
  // An empty answer, or a client without a card id, ends here without a call to onVisitor.
  const take = (card: { clientCardId: number | null } | null): void => {
    if (card?.clientCardId) onVisitor(card.clientCardId);
  };
  // The look-up itself says why nobody was found.
  const lookUp = (cardNo: string): void => void searchClientByCardNo(cardNo).then(take, () => {});
  useMagnetCardReader(lookUp);
  useDistanceReaderCardRead(lookUp);
  // Hooks may not be called conditionally, so this one runs on every render and is switched by
  // enabled instead.
  useIdCardReader({
    enabled: hasIdCardReader,
    onCardRead: ({ card, identificationCode }) => {
      // The handler is the second argument of then, so it logs a failed request but not an error
      // thrown inside take.
      requestClientCard({ cardNo: card, identificationCode }).then(take, (error) => {
        void addPosErrorLog(`A visitor's identity card was not looked up: ${error}`);
      });
    },
  });
  return null;
}
