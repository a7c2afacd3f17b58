/** Fingers swipe to what finds no room in a row. */
export const scrollRowsByWheel = () => {};
