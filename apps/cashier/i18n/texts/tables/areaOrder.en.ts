/*
 * English texts for ordering the areas and for the tables panel.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './areaOrder.id';

/**
 * The area name sits mid-sentence: Terrace gives “Move Terrace up”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'areaOrder.title': 'Order of areas',
  'areaOrder.upTpl': 'Move {area} up',
  'areaOrder.downTpl': 'Move {area} down',
  'sync.kind.areaOrder': 'Order of areas',
  'tablesPanel.title': 'Tables',
  'tablesPanel.desc': 'Tap a table to change or remove it. All tills show the areas in this order.',
};
