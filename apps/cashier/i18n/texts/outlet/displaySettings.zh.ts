import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './displaySettings.id';

export const texts: SameKeys<typeof id> = {
  'settings.display.panel': '顾客显示屏',
  'settings.display.title': '顾客显示屏',
  'settings.display.desc': '客人可以看到订单、总额和 QRIS 码',
  'settings.display.code.body': '在该屏幕的浏览器中打开 {address}，然后输入此代码。有效期至{time}。',
};
