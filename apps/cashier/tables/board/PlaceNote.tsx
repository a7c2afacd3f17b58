import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Text } from '../../kit/text/Text';
import { reservedTime } from '../states/bookingNote';
import type { PickerStatus } from '../states/pickerStatus';
import { YieldingName } from '../YieldingName';

/** What there is to know of a table without guests: for whom it is kept, until when it is free, or what is broken. */
export function PlaceNote(props: {
  table: FloorTable;
  status: PickerStatus;
  style: StyleProp<TextStyle>;
  /** There is room to say who comes next. */
  isRoomy?: boolean;
  /** Where there is nothing of that. */
  otherwise?: ReactNode;
}) {
  const t = useT();
  const locale = useLocale();
  const { table, status, style } = props;
  const time = reservedTime(table, clockNow(), locale);
  if (status === 'booking') return <YieldingName lead={time} name={table.reserved_for_name} style={style} />;
  if (status === 'rusak') return <YieldingName name={table.maintenance_reason} style={style} />;
  if (time && props.isRoomy) {
    const lead = t('tables.nextTpl', { time });
    return <YieldingName lead={lead} name={table.reserved_for_name} style={style} />;
  }
  return time ? <Text style={style}>{t('booking.freeUntilTpl', { time })}</Text> : props.otherwise;
}
