/*
 * Shows three tiles in a column specimen, the first at rest and the other two ready, with handlers
 * that do nothing.
 */
import { Specimens } from '../gallery/Specimens';
import { ChoiceTiles } from './ChoiceTiles';

export default function ChoiceTilesGallery() {
  return (
    <Specimens name="One of them resting" inColumn>
      <ChoiceTiles
        choices={[
          { icon: 'card-giftcard', label: 'labels.giftCard', isResting: true, onPress() {} },
          { icon: 'ticket-confirmation-outline', label: 'labels.giftCards.numberedGiftCard', onPress() {} },
          { icon: 'wallet-outline', label: 'labels.giftCards.sendGiftCard', onPress() {} },
        ]}
      />
    </Specimens>
  );
}
