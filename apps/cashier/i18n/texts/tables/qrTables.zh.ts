import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qrTables.id';

export const texts: SameKeys<typeof indonesian> = {
  'qrTables.title': '桌位二维码',
  'qrTables.none': '客人扫码后可用自己的手机点单。',
  'qrTables.noneAsk': '此桌还没有二维码，请让经理创建。',
  'qrTables.create': '创建二维码',
  'qrTables.hint': '扫码看菜单并点单',
  'qrTables.onlyHere': '目前只有本设备能访问此服务器，客人的手机还用不了。您可以先在这里试用。',
  'qrTables.look': '以客人身份查看',
  'qrTables.print': '打印',
  'qrTables.printTpl': '{code} 号桌二维码',
  'qrTables.all': '所有桌位二维码',
  'qrTables.printAllTpl': '打印 {n} 张',
  'qrTables.allAbout': '每桌一张。还没有二维码的桌位会自动创建。',
  'qrTables.replace': '更换',
  'qrTables.replaceSure': '旧码将失效，更换？',
  'qrTables.off': '停用',
  'qrTables.offSure': '再点一次',
  'qrTables.failed': '二维码没有更改。请检查网络后重试。',
};
