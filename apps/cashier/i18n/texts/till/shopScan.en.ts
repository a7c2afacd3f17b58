import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './shopScan.id';

export const texts: SameKeys<typeof indonesian> = {
  'shop.scanOutTpl': '{name} is sold out for now',
  'shop.scanHiddenTpl': '{name} isn’t sold here',
  'shop.scanUnknownTpl': '{code} isn’t registered yet',
  'shop.scanNotLoadedTpl': '{code}: the list of goods isn’t loaded yet',
  'shop.scanMissTpl': 'Nothing has the code {code}',
  'shop.scanCovered': 'Close what is open first, then scan again',
  'shop.register': 'Register',
  'shop.sellOnce': 'Sell once',
  'shop.lastChange': 'Change for the last customer',
  'retail.stockCap.leftTpl': 'Only {qty} of {name} left',
  'retail.stockCap.outTpl': '{name} is out of stock',
  'retail.stockCap.leftStaleTpl': 'Only {qty} of {name} left, by the last count known',
  'retail.stockCap.outStaleTpl': '{name} is out of stock, by the last count known',
  'retail.stockCap.resumeLoweredTpl': '{name}: {from} → {to}, the rest has been sold',
  'retail.stockCap.resumeCheckTpl': 'Only {qty} of {name} left. Check the quantity',
  'retail.stockCap.sellAnyway': 'Sell anyway',
  'serial.title': 'Serial number',
  'serial.search': 'Scan or type the serial number',
  'serial.without': 'Without number',
  'serial.addTpl': 'Add {n} · {amount}',
  'serial.none': 'No serial numbers in stock yet',
  'serial.register': 'Register a serial number',
  'serial.registerTpl': 'Register {serial}',
  'kasir.bestSellers.chip': 'Best sellers',
};
