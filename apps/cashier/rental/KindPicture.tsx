import type { ReactNode } from 'react';
import Svg, { Circle, G, Path, Rect } from 'react-native-svg';

const PICTURES: Record<string, ReactNode> = {
  billiard: (
    <>
      <Rect width={44} height={44} rx={12} fill="#1F7A5C" />
      <Circle cx={22} cy={22} r={12} fill="#111827" />
      <Circle cx={22} cy={20} r={6} fill="#fff" />
      <Path
        d="M22 16.4a1.7 1.7 0 1 1 0 3.4 1.7 1.7 0 0 1 0-3.4Zm0 3.4a2 2 0 1 1 0 4 2 2 0 0 1 0-4Z"
        fill="none"
        stroke="#111827"
        strokeWidth={1.3}
      />
      <Path
        d="M14 15.5a11 11 0 0 1 5-4"
        stroke="#fff"
        strokeOpacity={0.55}
        strokeWidth={1.8}
        strokeLinecap="round"
        fill="none"
      />
    </>
  ),
  karaoke: (
    <>
      <Rect width={44} height={44} rx={12} fill="#7C3AED" />
      <G transform="rotate(40 22 22)">
        <Rect x={17} y={8} width={10} height={12} rx={5} fill="#EDE9FE" />
        <Path d="M17 13.5h10M17 16.5h10" stroke="#A78BFA" strokeWidth={1.2} />
        <Rect x={16} y={19} width={12} height={3} rx={1.5} fill="#111827" />
        <Path d="M18.5 22h7l-1.4 13a1.2 1.2 0 0 1-1.2 1h-1.8a1.2 1.2 0 0 1-1.2-1Z" fill="#312E81" />
      </G>
    </>
  ),
  console: (
    <>
      <Rect width={44} height={44} rx={12} fill="#2563EB" />
      <Path
        d="M15 15h14c4 0 6 4 7 9.5 .6 3.6 -.6 6-2.9 6-2.6 0-3.4-4-5.6-4h-11c-2.2 0-3 4-5.6 4-2.300 0-3.5-2.4-2.9-6C9 19 11 15 15 15Z"
        fill="#F8FAFC"
      />
      <Path d="M16 18.5v5M13.5 21h5" stroke="#1E293B" strokeWidth={1.9} strokeLinecap="round" />
      <Circle cx={27} cy={22.5} r={1.5} fill="#DC2626" />
      <Circle cx={30} cy={19.5} r={1.5} fill="#16A34A" />
    </>
  ),
  mahjong: (
    <>
      <Rect width={44} height={44} rx={12} fill="#B45309" />
      <Rect x={12} y={9} width={20} height={27} rx={4} fill="#15803D" />
      <Rect x={12} y={9} width={20} height={23} rx={4} fill="#FFFBEB" />
      <Circle cx={22} cy={15.5} r={3} fill="none" stroke="#DC2626" strokeWidth={2} />
      <Circle cx={22} cy={25} r={3} fill="none" stroke="#15803D" strokeWidth={2} />
    </>
  ),
  other: (
    <>
      <Rect width={44} height={44} rx={12} fill="#475569" />
      <Circle cx={22} cy={22} r={11} fill="#F8FAFC" />
      <Path d="M22 15.5V22l4.5 2.800" stroke="#1E293B" strokeWidth={2.2} strokeLinecap="round" fill="none" />
    </>
  ),
};

/** What is rented, as a small picture. */
export const KindPicture = ({ kind, size = 44 }: { kind: string; size?: number }) => (
  <Svg width={size} height={size} viewBox="0 0 44 44" aria-hidden>
    {PICTURES[kind] ?? PICTURES['other']}
  </Svg>
);
