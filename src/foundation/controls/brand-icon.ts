import type { IconName } from './icon';

const cardIcons: Record<string, IconName> = {
  VISA: 'cc-visa',
  MAST: 'cc-mastercard',
  MASTERCARD: 'cc-mastercard',
  AMEX: 'cc-amex',
  'AMERICAN EXPRESS': 'cc-amex',
};

/** The mark of a card's network; null for one that has none. */
export const getCardIcon = (cardType: string): IconName | null => cardIcons[cardType.toUpperCase()] ?? null;
