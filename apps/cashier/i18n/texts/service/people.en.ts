import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './people.id';

export const texts: SameKeys<typeof id> = {
  'people.who': 'Who does it?',
  'people.whoAll': 'Who does all of this?',
  'people.sells': 'Who sells it?',
  'people.addSecond': 'Add a second person',
  'people.second': 'Second person',
  'people.helps': 'Helps',
  'people.shares': 'Shares the work',
  'people.nobody': 'Nobody yet',
  'people.offToday': 'Off today',
  'people.left': 'Has left',
  'people.others': 'Others',
  'people.and': '{one} and {other}',
  'lowPrice.label': 'Price this time',
  'lowPrice.hintTpl': 'From {price}. Less than that needs a manager’s PIN.',
  'lowPrice.hintFreeTpl': 'From {price}.',
  'lowPrice.askTpl': '{name} for {price}, below the lowest price',
  'lowPrice.leastTpl': 'The lowest price is {price}',
  'lowPrice.blockedTpl': '{name} costs at least {price}.',
  'people.payWithout': 'Pay without anybody',
  'tiles.minutesTpl': '{n} min',
  'tiles.from': 'from',
  'tip.ofServicesTpl': 'Percentages are of the services, {amount}.',
  'tip.laterTpl': 'Tip for {name}, {amount}: paid with their commission',
  'tip.for': 'Tip for',
};
