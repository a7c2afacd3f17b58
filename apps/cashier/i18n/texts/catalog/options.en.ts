/*
 * English texts for the options the till asks about when an item is ordered. They cover making or
 * reusing a group, its choices with extra prices, and the rules for how many may or must be
 * chosen.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './options.id';

/**
 * A group can be shared, so editing it changes the other items that use it; sharedTpl is there to
 * say so. Taking a group off an item is different: this item stops asking for it. {max} is the
 * upper limit, so 3 gives “Choose up to 3”. saveError describes a partly saved state, in which
 * saving again is the remedy.
 */
export const texts: SameKeys<typeof indonesian> = {
  'catalogItemEditor.tab.modifiers': 'Options',
  'catalogItemEditor.created.options': 'Add options',
  'catalogItemEditor.modifiers.none': 'No options yet',
  'catalogItemEditor.modifiers.noneHint':
    'The till asks for them when this item is ordered, such as how sweet it is, or toppings.',
  'catalogItemEditor.modifiers.add': 'Add options',
  'catalogItemEditor.modifiers.pickHint': 'Take what you have already, or make new ones.',
  'catalogItemEditor.modifiers.new': 'Make new options',
  'catalogItemEditor.modifiers.edit': 'Change options',
  'catalogItemEditor.modifiers.sharedTpl': 'Also used by {n} other items, which change with it.',
  'catalogItemEditor.modifiers.field.groupName': 'Name',
  'catalogItemEditor.modifiers.field.groupNamePlaceholder': 'Such as Sugar or Toppings',
  'catalogItemEditor.modifiers.options': 'Options',
  'catalogItemEditor.modifiers.optionTpl': 'Option {n}',
  'catalogItemEditor.modifiers.priceTpl': 'Extra price of {name}',
  'catalogItemEditor.modifiers.freeBadge': 'Free',
  'catalogItemEditor.modifiers.addOption': 'Add an option',
  'catalogItemEditor.modifiers.upTpl': 'Move {name} up',
  'catalogItemEditor.modifiers.removeTpl': 'Remove {name}',
  'catalogItemEditor.modifiers.several': 'Choose several',
  'catalogItemEditor.modifiers.required': 'Has to be chosen',
  'catalogItemEditor.modifiers.least': 'At least',
  'catalogItemEditor.modifiers.most': 'At most',
  'catalogItemEditor.modifiers.takeOff': 'Take off this item',
  'catalogItemEditor.modifiers.takenOffTpl': 'This item no longer asks for {name}',
  'phone.itemEditor.mod.requiredBadge': 'Required',
  'phone.itemEditor.mod.summaryMulti': 'Choose up to {max}',
  'phone.itemEditor.mod.summarySingle': 'Choose one',
  'phone.itemEditor.mod.saveError': 'Not all of it is saved yet. Please save again.',
};
