import { View } from 'react-native';
import { I, type IconName } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import type { GalleryPage } from './pages';

export const pages: GalleryPage[] = [
  {
    title: 'Icons',
    render: () => (
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 16 }}>
        {(Object.keys(I) as IconName[]).map((name) => {
          const Drawing = I[name];
          return (
            <View key={name} style={{ width: 88, alignItems: 'center', gap: 6 }}>
              <Drawing />
              <Text style={{ fontSize: 12 }}>{name}</Text>
            </View>
          );
        })}
      </View>
    ),
  },
];
