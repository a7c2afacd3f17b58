import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

export const texts: SameKeys<typeof id> = {
  'error.code.moduleOff': 'This feature isn’t switched on at this outlet.',
  'error.code.hiburanSettingsChanged': 'The entertainment tax settings were just changed. Reload first.',
};
