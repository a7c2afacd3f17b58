import { memo } from 'react';
import Svg, { Rect } from 'react-native-svg';
import type { RentalArtKey } from './artKeys';
import { GROUNDS, PICTURES } from './pictures';

/** What is rented, as a small picture that is sharp in any size. */
export const ArtBadge = memo(({ artKey, size = 44 }: { artKey: RentalArtKey; size?: number }) => (
  <Svg width={size} height={size} viewBox="0 0 44 44" aria-hidden>
    <Rect width={44} height={44} rx={12} fill={GROUNDS[artKey]} />
    {PICTURES[artKey]}
  </Svg>
));
