/*
 * Chinese labels for table states, areas, order sources and rentals out of order.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as indonesian } from './tables.id';

/**
 * Waiting to pay (待结账) and bill already printed (已出账单) stay distinct, as staff act differently on
 * each.
 */
export const texts: SameKeys<typeof indonesian> = {
  'tables.status.kosong': '空桌',
  'tables.status.terisi': '有客',
  'tables.status.lama': '久坐',
  'tables.status.tunggu_bayar': '待结账',
  'tables.status.bon': '已出账单',
  'tables.status.booking': '已预订',
  'tables.status.dirty': '待清理',
  'reservasi.statusSeated': '已入座',
  'tables.area.all': '所有区域',
  'tables.area.lain': '其他',
  'tables.area.indoor': '室内',
  'tables.area.outdoor': '室外',
  'tables.area.private': '包间',
  'tableOrders.source.qr': '扫码点单',
  'tableOrders.source.waiterNamed': '服务员 {name}',
  'rental.state.rusak': '停用',
};
