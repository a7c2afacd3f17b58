import { useRentalClock } from '../session/useRentalBoard';
import type { SecondsProps } from './secondsProps';

/** The part of a clock that changes each second. */
export const Seconds = ({ outletId, read }: SecondsProps) => useRentalClock(outletId, read);
