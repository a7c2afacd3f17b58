import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './closeReminder.id';

export const texts: SameKeys<typeof id> = {
  'closeReminder.textTpl': '已过打烊时间（{time}），别忘了关班。',
  'closeReminder.later': '稍后',
  'closeReminder.setting': '提醒关班',
  'closeReminder.settingDesc': '打烊时间一过，在此收银机上提醒。',
  'closeShift.summaryOff': '不会发送每日汇总：还没有老板接收。',
  'closeShift.summaryKept': '这是示例商家：今天的汇总只会进入服务器的消息箱。',
  'closeShift.summaryNow': '今日汇总即将通过{channels}发送。',
  'closeShift.summaryLater': '今日汇总将于 {time} 发送。',
  'closeShift.summaryChannel.email': '邮件',
  'closeShift.summaryChannel.whatsapp': 'WhatsApp',
};
