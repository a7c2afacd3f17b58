/*
 * Chinese texts for showing guests the menu or letting one table order on the device.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './guestMenu.id';

/**
 * Guests are 客人 in the plain keys and 顾客 in the Retail ones, so an edit to one wording usually
 * concerns its twin. The hold of 两秒 is fixed text.
 */
export const texts: SameKeys<typeof id> = {
  'menuPop.title': '给客人',
  'menuPop.book.title': '菜单册',
  'menuPop.book.sub': '客人在此屏幕上浏览菜单',
  'menuPop.meja.title': '客人自助点餐',
  'menuPop.meja.sub': '把本设备交给一桌客人',
  'menuPop.meja.table': '{code} 号桌',
  'guest.coach.book': '可以在此屏幕上给客人看菜单，客人不会进入收银系统。',
  'guest.coach.meja': '让客人在这个屏幕上看菜单或自己点餐。他们进不了收银台。',
  'guest.coach.ok': '知道了',
  'guest.explain.book': '屏幕会变成菜单册。要返回收银台，请按住左上角的店名两秒。',
  'guest.explain.dontShow': '不再提示',
  'guest.explain.go': '打开菜单册',
  'phone.menuBook.button': '给客人看菜单',
  'menuPop.book.titleRetail': '目录',
  'menuPop.book.subRetail': '顾客在此屏幕上浏览',
  'phone.menuBook.buttonRetail': '给顾客看目录',
  'guest.coach.bookRetail': '可以在此屏幕上给顾客看目录，顾客不会进入收银系统。',
};
