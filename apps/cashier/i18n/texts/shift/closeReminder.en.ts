import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closeReminder.id';

export const texts: SameKeys<typeof id> = {
  'closeReminder.textTpl': 'It’s past closing time ({time}). Don’t forget to close the shift.',
  'closeReminder.later': 'Later',
  'closeReminder.setting': 'Remind to close the shift',
  'closeReminder.settingDesc': 'On this till, once closing time has passed.',
  'closeShift.summaryOff': 'No daily summary goes out: no owner receives it yet.',
  'closeShift.summaryKept':
    'This is a sample business: today’s summary only goes to the server’s message inbox.',
  'closeShift.summaryNow': 'Today’s summary goes out now by {channels}.',
  'closeShift.summaryLater': 'Today’s summary goes out at {time}.',
  'closeShift.summaryChannel.email': 'email',
  'closeShift.summaryChannel.whatsapp': 'WhatsApp',
};
