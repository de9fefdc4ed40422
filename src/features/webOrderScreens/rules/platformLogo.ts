/*
 * Maps the number of a delivery platform to the short text and the colour of its logo, with a
 * question mark and no colour for a number that isn't in the table.
 */
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';

interface PlatformLogo {
  text: string;
  /** Nothing for the till's own colour. */
  color?: string;
}

const { QR_TABLE, ZORVI_LAMU, DELIVERECT, BOLT, FUDY, WOLT, WOLT_PRE_ORDER, VIRU, URBAN_PIPER, CHOICE, GRUBTECH } =
  OrderDeliveryPlatform;

/**
 * Keyed by plain numbers, so a new platform compiles without an entry here and shows the question
 * mark.
 */
const logos: Readonly<Record<number, PlatformLogo>> = {
  [QR_TABLE]: { text: 'QR', color: '#FFFFFF' },
  [ZORVI_LAMU]: { text: 'VX', color: '#FFFFFF' },
  [BOLT]: { text: 'B', color: '#29B974' },
  [DELIVERECT]: { text: 'D', color: '#038851' },
  [FUDY]: { text: 'F', color: '#FCB937' },
  [WOLT]: { text: 'W', color: '#00C3E8' },
  [WOLT_PRE_ORDER]: { text: 'W', color: '#00C3E8' },
  [VIRU]: { text: 'V', color: '#000000' },
  [URBAN_PIPER]: { text: 'UP', color: '#6311F4' },
  [CHOICE]: { text: 'C', color: '#eb7353' },
  [GRUBTECH]: { text: 'g', color: '#1d1d1c' },
};

export const getPlatformLogo = (platform: number): PlatformLogo => logos[platform] ?? { text: '?' };
