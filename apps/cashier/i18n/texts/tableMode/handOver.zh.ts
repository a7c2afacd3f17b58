/*
 * Chinese texts for choosing a table, handing over the device and returning to the till with a
 * PIN.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handOver.id';

/**
 * The curly quotes around 下单 name the button guests press, so both should change together.
 * {amount} arrives as finished text, since no currency sign stands in the template.
 */
export const texts: SameKeys<typeof id> = {
  'meja.pick.title': '交给哪一桌？',
  'meja.pick.whichBill': '这桌有多张账单。是哪张账单的客人在这里点餐？',
  'meja.pick.anyway': '仍选这桌',
  'meja.pick.handOver': '交给客人',
  'meja.handOver.title': '交给 {code} 号桌',
  'meja.handOver.bill': '目前账单 {amount}',
  'meja.handOver.other': '换一桌',
  'meja.handOver.unsent': '有 {n} 份还没送到厨房',
  'meja.handOver.sendNow': '现在发送',
  'meja.handOver.noKitchen': '客人点的菜会记入账单，但厨房看不到：还没有厨房打印机或屏幕。',
  'guest.explain.line1': '客人自己选菜，然后按“下单”。',
  'guest.explain.line2': '订单直接送到厨房，并记入 {code} 号桌的账单。',
  'guest.explain.line3': '要收回时，按住左上角的店名，再输入 PIN。',
  'meja.round.noteLabel': '客人备注',
  'meja.start.failed': '客人的菜单停止了。如果客人还要点餐，请重新交给他们。',
  'meja.start.noPinOffline': '没有网络时，这台设备还无法验证 PIN。请联网后再交给客人。',
  'meja.shell.frozen': '菜单没有响应',
  'meja.shell.reload': '重新加载',
  'meja.shell.exit': '用 PIN 返回收银',
  'meja.pin.keptInCartTpl': '客人点的 {dishes} 份还没送到厨房。请核对后发送。',
};
