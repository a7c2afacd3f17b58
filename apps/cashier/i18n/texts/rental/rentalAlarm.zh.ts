/*
 * Chinese wording for the time-up alarm, the notes on who has already asked the guests, and the
 * phone tab. It takes only the type of the Indonesian table, so no Indonesian string is loaded
 * through this import.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalAlarm.id';

/**
 * Placeholders are found by name, so a sentence may move them: timeUpTpl puts {n} first here,
 * where English ends with it.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.alarm.title': '时间到了',
  'rental.alarm.missed': '锁屏期间时间已到',
  'rental.alarm.bannerTpl': '时间到了：{codes}',
  'rental.alarm.restTpl': '另有 {n} 个',
  'rental.alarm.sinceTpl': '自 {time}',
  'rental.alarm.overTpl': '超时 {n} 分钟',
  'rental.alarm.justNow': '刚到时间',
  'rental.alarm.plusTpl': '+{n} 分钟到 {time}',
  'rental.alarm.ask': '我去问',
  'rental.alarm.askedByTpl': '{staff} 已问过客人',
  'rental.alarm.askedElsewhereTpl': '{staff} 已在另一台收银机问过客人',
  'rental.alarm.playOn': '继续玩',
  'rental.alarm.ticket': '再买一张',
  'rental.alarm.announceTpl': '{unit}，时间到了。',
  'rental.alarm.channel': '计时结束',
  'rental.alarm.upTpl': '{unit}：时间到了',
  'rental.alarm.upSub': '请询问客人是否继续。',
  'rental.alarm.soonTpl': '{unit} 即将到时',
  'rental.alarm.soonSub': '客人仍可加时。',
  'rental.alarm.refused': '应用关闭后本设备不会响铃。请在 Android 设置中允许通知。',
  'phone.tab.timeUpTpl': '{n} 个台位已到时',
  'phone.more.dasbor.sub': '今日销售概览',
};
