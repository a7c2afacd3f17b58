/*
 * Lets an outlet's time zone be chosen, and finds the zone that belongs to a stored offset.
 */
import { OUTLET_ZONES, type OutletZone, ZONE_NAMES, zoneOffsetMin } from '@meradin/domain/outlet/timeZone';
import { useT } from '../../i18n/I18nProvider';
import { Segmented } from './Segmented';
import { SettingsRow } from './SettingsRow';

/**
 * Built once on loading, since the names don't go through t.
 */
const OPTIONS = OUTLET_ZONES.map((zone) => ({ id: zone, label: ZONE_NAMES[zone] }));

/**
 * Compares minutes, and the first zone that fits wins. A missing or unknown offset gives the first
 * zone of the list.
 */
export const zoneOf = ({ utc_offset_min }: { utc_offset_min?: number | undefined }): OutletZone =>
  OUTLET_ZONES.find((zone) => zoneOffsetMin(zone) === utc_offset_min) ?? OUTLET_ZONES[0]!;

interface ZoneRowProps {
  desc?: string;
  zone: OutletZone;
  onChange: (zone: OutletZone) => void;
}

/** By whose clock a place opens, closes and ends its day. */
export function ZoneRow({ desc, zone, onChange }: ZoneRowProps) {
  const t = useT();
  return (
    <SettingsRow label={t('outletSettings.zone')} desc={desc} last>
      <Segmented options={OPTIONS} value={zone} onChange={onChange} />
    </SettingsRow>
  );
}
