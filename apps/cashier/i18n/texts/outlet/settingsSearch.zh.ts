/*
 * Serves the settings search in Chinese, with its own search words instead of a translation of the
 * English lists. The words are those a Chinese reader would type.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './settingsSearch.id';

/**
 * The spaces in the settings.words entries part one word from the next, although Chinese text has
 * none, so they must stay. 钱箱 is listed for both shift and printer.
 */
export const texts: SameKeys<typeof indonesian> = {
  'settings.search.label': '搜索：税、打印机、小票…',
  'settings.search.inTpl': '在“{panel}”',
  'settings.search.none': '没有找到，换个词试试。',
  'settings.value.on': '已启用',
  'settings.value.off': '未启用',
  'settings.value.empty': '空',
  'settings.words.tax': '税 税率 服务费 取整',
  'settings.words.hiburan': '税 税率',
  'settings.words.rental': '台球 计时 价格 台位',
  'settings.words.outlet': '地址 电话 营业时间 门店',
  'settings.words.payments': '银行卡 现金 钱包 转账',
  'settings.words.memberMoney': '余额 积分 欠款',
  'settings.words.receipt': '小票 抬头 页脚 打印',
  'settings.words.discount': '折扣 上限',
  'settings.words.users': '员工 收银员 权限',
  'settings.words.shift': '钱箱 现金 关班 差额',
  'settings.words.account': '密码 邮箱 删除账号',
  'settings.words.printer': '蓝牙 打印 纸 钱箱',
  'settings.words.kds': '厨房 屏幕',
  'settings.words.tiles': '图片 列 颜色 语言 屏幕',
  'settings.words.tills': '设备 平板 手机',
  'settings.words.display': '顾客屏',
  'settings.words.features': '功能 收件 预约 排队',
};
