/*
 * English wording for choosing between a service and a product, and for how a service uses up its
 * materials.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './serviceRecipe.id';

/**
 * Each basis key has a twin ending in Hint. The sample amounts, 3 bags and 4.2 kg, are written
 * into the sentences, so {cost} is only right when worked out for those same amounts.
 */
export const texts: SameKeys<typeof id> = {
  'catalogItemEditor.field.namePlaceholderRetail': 'Soap',
  'catalogItemEditor.field.namePlaceholderJasa': 'Name of the service',
  'weighKind.pieceRetail': 'Piece',
  'service.sells': 'What you sell',
  'service.service': 'Service',
  'service.goods': 'Product',
  'service.basis': 'Used up',
  'service.basis.measured_kg': 'Per kg',
  'service.basis.per_line': 'Once per load',
  'service.basis.per_bag': 'Per bag',
  'service.basis.measured_kgHint': 'A heavier load uses more.',
  'service.basis.per_lineHint': 'The same for a light load and a heavy one.',
  'service.basis.per_bagHint': 'Each bag uses its own.',
  'service.basis.exampleBagsTpl': 'For example 3 bags: costs {cost}',
  'service.bag': 'bag',
  'service.basis.exampleTpl': 'For example 4.2 kg: costs {cost}',
  'service.costOfLoad': 'Cost per load',
};
