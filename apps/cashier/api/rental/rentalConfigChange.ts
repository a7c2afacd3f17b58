import { createChannel } from '../../platform/createChannel';

const changes = createChannel('rental config');
/** The prices or rules of the rental units are no longer those that the till knows. */
export const announceRentalConfigChange = () => changes.emit();
export const subscribeRentalConfigChange = changes.subscribe;

interface RentalTerms {
  package?: unknown;
}

/** Whether the server charges another price for the package than the till had in hand. */
export function rentalStartPriceMoved(sent: RentalTerms | undefined, answered: RentalTerms | undefined) {
  const [before, after] = [sent, answered].map(
    (terms) => (terms?.package as { price?: unknown } | null | undefined)?.price,
  );
  return typeof before === 'number' && typeof after === 'number' && before !== after;
}
