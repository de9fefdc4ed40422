/*
 * Lays out a bordered card with a gift card icon beside a column that holds whatever facts the
 * caller passes in.
 */
import type { ReactNode } from 'react';
import { Icon } from '@/components/icons/Icon';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

/**
 * The zero minWidth on the facts lets that column shrink below the width of its content, so a long
 * name does not push it out of the card.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  card: {
    display: 'flex',
    gap: sizing.spacing[40],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[40],
  },
  facts: { display: 'flex', flexDirection: 'column', flex: 1, gap: sizing.spacing[20], minWidth: 0 },
}));

/** A gift card that was found, and what is known of it. */
export function GiftCardFrame({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return (
    <section className={styles.card}>
      <Icon name="card-giftcard" size={32} />
      <div className={styles.facts}>{children}</div>
    </section>
  );
}
