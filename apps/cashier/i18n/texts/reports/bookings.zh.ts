export const texts = {
  'reports.item.booking': '预约',
  'reports.ask.booking': '谁来了，谁没来？',
  'reports.booking.none': '这些天没有预约。',
  'reports.booking.came': '已到店',
  'reports.booking.missed': '未到',
  'reports.booking.missedShare': '未到比例',
  'reports.booking.cancelled': '已取消',
  'reports.booking.expected': '待到店',
  'reports.booking.visits': '预约',
  'reports.booking.filled': '已约小时',
  'reports.booking.available': '工作小时',
  'reports.booking.share': '占用率',
};
