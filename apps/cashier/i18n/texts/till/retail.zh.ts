import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './retail.id';

export const texts: SameKeys<typeof indonesian> = {
  'retail.pinGate.errPickManager': '请先选择经理。',
  'retail.pinGate.errPinLength': '请输入 4 位 PIN。',
  'retail.pinGate.errPinRejected': 'PIN 错误，或此人不是本店经理。',
  'retail.pinGate.errRequiresOnline': '此操作需要联网，请联网后再试。',
  'retail.pinGate.errOfflineExpired': '经理须先在本设备联网登录。',
  'retail.pinGate.errOfflineUnavailable': '无法连接，且本设备尚未记录该经理的 PIN。',
  'retail.pinGate.errLocked': 'PIN 错误次数过多，请 5 分钟后再试。',
  'retail.pinGate.errGeneric': '未能批准，请再试一次。',
};
