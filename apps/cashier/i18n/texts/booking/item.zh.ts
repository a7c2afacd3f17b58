/**
 * Chinese labels for the same booking settings, declared without a shared type, so a new setting
 * needs its key added here by hand as well.
 */
export const texts = {
  'booking.item.durationMin': '服务时长',
  'booking.item.durationMin.desc': '用于日程和排队',
  'booking.item.unknown': '填写分钟',
  'booking.item.isBookable': '可预约',
  'booking.item.bufferMin': '服务后间隔',
  'booking.item.bufferMin.desc': '用于整理，再接待下一位',
  'booking.item.dpMode': '此服务的订金',
  'booking.item.dpMode.outlet': '按通用规则',
  'booking.item.dpMode.none': '无',
  'booking.item.dpMode.percent': '按比例',
  'booking.item.dpMode.fixed': '金额',
  'booking.item.dpValue': '订金金额',
};
