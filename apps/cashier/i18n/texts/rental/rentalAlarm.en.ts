/*
 * English wording for a rental whose time has run out: the alarm on the till, who has gone to ask
 * the guests, the notifications, and two texts for the phone layout. The Indonesian table is
 * imported as a type only, so it shapes the check on this object and is gone at run time.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalAlarm.id';

/**
 * Names in braces are filled in by the caller and must stay spelled as they are. With n 30 and
 * time 21:30, plusTpl reads “+30 min to 21:30”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.alarm.title': 'Time is up',
  'rental.alarm.missed': 'Time ran out while the till was locked',
  'rental.alarm.bannerTpl': 'Time is up: {codes}',
  'rental.alarm.restTpl': 'and {n} more',
  'rental.alarm.sinceTpl': 'since {time}',
  'rental.alarm.overTpl': '{n} min over',
  'rental.alarm.justNow': 'just now',
  'rental.alarm.plusTpl': '+{n} min to {time}',
  'rental.alarm.ask': 'I’ll ask them',
  'rental.alarm.askedByTpl': '{staff} has asked them',
  'rental.alarm.askedElsewhereTpl': '{staff} has asked them, at another till',
  'rental.alarm.playOn': 'Play on',
  'rental.alarm.ticket': 'Another ticket',
  'rental.alarm.announceTpl': '{unit}, time is up.',
  'rental.alarm.channel': 'Time is up',
  'rental.alarm.upTpl': '{unit}: time is up',
  'rental.alarm.upSub': 'Ask whether the guests play on.',
  'rental.alarm.soonTpl': '{unit}: time is almost up',
  'rental.alarm.soonSub': 'The guests can still add time.',
  'rental.alarm.refused':
    'This device stays silent while the application is closed. Allow notifications in the Android settings.',
  'phone.tab.timeUpTpl': 'Time is up: {n}',
  'phone.more.dasbor.sub': 'Today’s sales at a glance',
};
