/*
 * Draws a round badge with a person's initials, its background looked up from their colour key by
 * `staffColor`. It is hidden from screen readers, so whatever shows it has to give the name in
 * text as well.
 */
import { View } from 'react-native';
import { initials } from '../../kit/text/initials';
import { Text } from '../../kit/text/Text';
import { STAFF_INITIALS_INK, staffColor } from './staffColor';
import type { ServicePerson } from './useServiceStaff';

/** Somebody who serves, by initials on the colour that is theirs everywhere. */
export function StaffAvatar({
  person,
  size = 24,
}: {
  person: Pick<ServicePerson, 'shortName' | 'color'>;
  /**
   * The text scales along: 24 gives a font size of 9 (8.64 rounded), 36 gives 13.
   */
  size?: number;
}) {
  return (
    <View
      aria-hidden
      style={{
        width: size,
        height: size,
        flexShrink: 0,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: staffColor(person.color),
      }}
    >
      <Text
        allowFontScaling={false}
        style={{ color: STAFF_INITIALS_INK, fontSize: Math.round(size * 0.36), fontWeight: '700' }}
      >
        {initials(person.shortName)}
      </Text>
    </View>
  );
}
