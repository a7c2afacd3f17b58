/*
 * English labels for the floor plan: unplaced tables, the fixtures drawn on it and three views.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './floorplan.id';

/**
 * A door fixture is shown as “Entrance”, since exits have a kind of their own.
 */
export const texts: SameKeys<typeof indonesian> = {
  'floorplan.unplaced': 'Not on the plan',
  'floorplan.fixture.wall': 'Wall',
  'floorplan.fixture.pillar': 'Pillar',
  'floorplan.fixture.plant': 'Plant',
  'floorplan.fixture.door': 'Entrance',
  'floorplan.fixture.exit': 'Exit',
  'floorplan.fixture.counter': 'Counter',
  'floorplan.fixture.kitchen': 'Kitchen',
  'floorplan.fixture.label': 'Text',
  'floorplan.fixture.stairs': 'Stairs',
  'tables.view.kompak': 'Compact',
  'tables.view.lega': 'Roomy',
  'tables.view.peta': 'Map',
};
