import type { RentalConfig } from '@meradin/domain/rental/config';
import { type RentalPriceWarning, rentalPriceWarnings } from '@meradin/domain/rental/setup/priceWarnings';
import { View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Note } from '../../kit/settings/Note';
import { kelasOf } from './configPrices';

/** Prices of one kind of rental that look like a slip. They may be meant, so nothing waits for them. */
export function OddPrices({ config, categoryId }: { config: RentalConfig; categoryId: string }) {
  const t = useT();
  const classes = kelasOf(config, categoryId);
  const packages = config.packages.filter(({ kelas_id }) => classes.some(({ id }) => id === kelas_id));
  const texts = rentalPriceWarnings({ kelas: classes, packages }).map((warning) => {
    const text = textOf(warning);
    const kelas = 'kelasId' in warning && classes.find(({ id }) => id === warning.kelasId);
    return kelas && classes.length > 1 ? `${kelas.name} · ${text}` : text;
  });
  if (texts.length === 0) return null;
  return (
    <View testID="odd-prices">
      {texts.map((text) => (
        <Note key={text} tone="gold">
          {text}
        </Note>
      ))}
    </View>
  );

  function textOf(warning: RentalPriceWarning): string {
    switch (warning.code) {
      case 'holiday_cheaper_than_weekend':
        return t('rental.odd.holidayTpl', {
          holiday: fmtIDR(warning.holiday),
          weekend: fmtIDR(warning.weekend),
        });
      case 'member_above_price':
        return t('rental.odd.memberTpl', { tariff: warning.window });
      case 'package_above_normal':
        return t('rental.odd.packageTpl', {
          name: packages.find(({ id }) => id === warning.packageId)!.name,
          price: fmtIDR(warning.price),
          normal: fmtIDR(warning.normal),
        });
    }
  }
}
