import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './presets.id';

export const texts: SameKeys<typeof id> = {
  'promoManage.notHere': 'The others show once you are connected',
  'promoManage.presets': 'Quick discounts',
  'presetEditor.earlierTpl': 'Move {name} forward',
  'presetEditor.new': 'New discount',
  'presetEditor.edit': 'Change discount',
  'presetEditor.name': 'Name',
  'presetEditor.nameHint': 'Shown at the till and in reports',
  'presetEditor.namePlaceholder': 'Neighbours, for example',
  'presetEditor.value': 'Discount',
  'presetEditor.percent': 'What percentage?',
  'presetEditor.amount': 'How many rupiah?',
  'presetEditor.most': 'At most',
  'presetEditor.mostHint': 'Leave it empty for no limit',
  'presetEditor.remove': 'Remove',
  'presetEditor.savedTpl': '{name} is ready at the till',
  'presetEditor.removedTpl': '{name} is removed',
  'presetEditor.failed': 'Not saved yet. Try again',
  'phone.more.promo.label': 'Offers',
  'phone.more.promo.sub': 'Offers and quick discounts',
};
