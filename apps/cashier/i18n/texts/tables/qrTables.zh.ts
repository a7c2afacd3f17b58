import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qrTables.id';

export const texts: SameKeys<typeof indonesian> = {
  'qrTables.none': '客人扫码后可用自己的手机点单。',
  'qrTables.noneAsk': '此桌还没有二维码，请让经理创建。',
  'qrTables.create': '创建二维码',
  'qrTables.hint': '扫码看菜单并点单',
  'qrTables.look': '打开页面',
  'qrTables.share': '分享',
  'qrTables.copy': '复制网址',
  'qrTables.copied': '网址已复制',
  'qrTables.print': '打印',
  'qrTables.printTpl': '二维码 {name}',
  'qrTables.all': '二维码',
  'qrTables.printAllTpl': '全部打印（{n}）',
  'qrTables.allAbout': '每桌一张。还没有二维码的桌台会自动创建。',
  'qrTables.replace': '更换',
  'qrTables.replaceSure': '旧码将失效，更换？',
  'qrTables.off': '停用',
  'qrTables.offSure': '再点一次',
  'qrTables.failed': '二维码没有更改。请检查网络后重试。',
  'qrTables.tabTables': '餐桌',
  'qrTables.tabWaiters': '服务员',
  'qrTables.waitersAbout': '服务员扫描自己的二维码，选择餐桌，用手机记录点单。',
  'qrTables.waiterName': '服务员姓名',
  'qrTables.active': '已启用',
};
