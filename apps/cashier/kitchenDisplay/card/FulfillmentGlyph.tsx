/*
 * Picks the icon component for a round's icon name and draws it in the caller's size and colour.
 */
import { I, type IconComponent } from '../../kit/icons/I';
import type { RoundIcon } from './roundIdentity';

/**
 * The Record type makes a RoundIcon without a glyph a type error.
 */
const GLYPHS: Record<RoundIcon, IconComponent> = {
  plate: I.Plate,
  bag: I.Bag,
  scooter: I.Bike,
  bagClock: I.Clock,
  shop: I.Store,
  receipt: I.Receipt,
};

export function FulfillmentGlyph({ icon, ...look }: { icon: RoundIcon; size: number; color: string }) {
  const Glyph = GLYPHS[icon];
  return <Glyph {...look} />;
}
