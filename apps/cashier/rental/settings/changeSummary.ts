import { type RentalConfigChange, rentalChangeList } from '@meradin/domain/rental/changes/changeList';
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';

const MOST = 3;
const TARIFF = /^windows\.([^.]+)/;
const PRICE = /^windows\.(.+)\.(member_)?price_per_hour$/;

/** What saving will change, in a line: "Malam 45.000 → 50.000, VIP 70.000". */
export function changeSummary(saved: RentalConfig, config: RentalConfig, t: Translate): string {
  const changes = rentalChangeList(saved, config);
  // Tariffs that reach as far as new opening hours are only what follows from them.
  const hours = changes.filter(({ entity }) => entity === 'hours');
  const texts = [...new Set([...hours, ...changes].flatMap((change) => textsOf(change, config, t)))];
  const left = texts.length - MOST;
  return [...texts.slice(0, MOST), ...(left > 0 ? [t('rental.home.more', { n: left })] : [])].join(', ');
}

function textsOf(change: RentalConfigChange, config: RentalConfig, t: Translate): string[] {
  if (change.entity === 'kelas' && change.action === 'change') {
    const prices = change.fields.flatMap(({ field, from, to }) => {
      const [, tariff, member] = PRICE.exec(field) ?? [];
      if (!tariff || typeof to !== 'number') return [];
      const kelas = config.kelas.find(({ id }) => id === change.id);
      // Members' prices mostly follow; those of further classes, too, but their guests ask about them.
      if (member) return kelas?.follows_kelas_id ? [] : [`${t('rental.price.member')} ${fmtNum(to)}`];
      return [
        kelas?.follows_kelas_id
          ? `${change.label} ${fmtNum(to)}`
          : `${tariff} ${typeof from === 'number' ? `${fmtNum(from)} → ` : ''}${fmtNum(to)}`,
      ];
    });
    if (prices.length > 0) return prices;
    const tariffs = change.fields.flatMap(({ field }) => TARIFF.exec(field)?.[1] ?? []);
    return tariffs.length > 0 ? tariffs : [change.label];
  }
  if (change.entity === 'hours') return [t('rental.outlet.hours.title')];
  if (change.entity === 'settings') return [t('rental.nav.outlet')];
  if (change.entity === 'tax') return [t('rental.home.outlet.pajak')];
  return [change.label];
}
