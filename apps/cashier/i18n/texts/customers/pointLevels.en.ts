/*
 * English wording for the list of point levels, the form that adds one and the question before
 * removing one. A level pairs an amount spent with a multiplier for points.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './pointLevels.id';

/**
 * A level from 1,000 at double points reads "Spent 1,000 · 2× points"; the one that starts at the
 * first purchase has no {amount}.
 */
export const texts: SameKeys<typeof indonesian> = {
  'pointLevels.title': 'Point levels',
  'pointLevels.desc': 'Who spends more earns points faster',
  'pointLevels.rowTpl': 'Spent {amount} · {times}× points',
  'pointLevels.fromStartTpl': 'From the first purchase · {times}× points',
  'pointLevels.add': 'Add a level',
  'pointLevels.name': 'Name of the level',
  'pointLevels.nameHint': 'For example Gold',
  'pointLevels.threshold': 'Has spent',
  'pointLevels.times': 'Points times',
  'pointLevels.remove': 'Remove',
  'pointLevels.removeTpl': 'Remove {name}?',
  'pointLevels.removeBody':
    'Points already earned stay. From the next purchase on, its members earn by the level below.',
  'pointLevels.nameMissing': 'Give the level a name first',
  'member.loyaltyTier.line': '{tier}: {times}× points',
  'error.code.loyaltyTierTaken': 'There is a level from this amount already',
};
