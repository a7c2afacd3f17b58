/*
 * Turns Lucide's line data into icon components that follow the theme, and gathers them under the
 * application's own names. Each import brings in the data of one drawing; `icon` has `drawLines`
 * make a component of it once, when the module loads, and wraps that so colour and defaults are
 * settled at each render. The table `I` holds the results, and its keys are the names screens may
 * use. A new icon therefore needs both an import and an entry. Some imports are renamed, such as
 * `MapDrawing`, which leaves the global `Map` usable here.
 */
import type { LucideIconData } from 'lucide-react-native';
import { __iconData as Armchair } from 'lucide-react-native/icons/armchair';
import { __iconData as ArrowLeft } from 'lucide-react-native/icons/arrow-left';
import { __iconData as ArrowLeftRight } from 'lucide-react-native/icons/arrow-left-right';
import { __iconData as ArrowRight } from 'lucide-react-native/icons/arrow-right';
import { __iconData as ArrowUp } from 'lucide-react-native/icons/arrow-up';
import { __iconData as Ban } from 'lucide-react-native/icons/ban';
import { __iconData as Banknote } from 'lucide-react-native/icons/banknote';
import { __iconData as Bell } from 'lucide-react-native/icons/bell';
import { __iconData as BookOpen } from 'lucide-react-native/icons/book-open';
import { __iconData as BrickWall } from 'lucide-react-native/icons/brick-wall';
import { __iconData as BrushCleaning } from 'lucide-react-native/icons/brush-cleaning';
import { __iconData as Building2 } from 'lucide-react-native/icons/building-complex';
import { __iconData as CakeSlice } from 'lucide-react-native/icons/cake-slice';
import { __iconData as Calculator } from 'lucide-react-native/icons/calculator';
import { __iconData as Calendar } from 'lucide-react-native/icons/calendar';
import { __iconData as CalendarClock } from 'lucide-react-native/icons/calendar-clock';
import { __iconData as Camera } from 'lucide-react-native/icons/camera';
import { __iconData as ChartNoAxesColumn } from 'lucide-react-native/icons/chart-no-axes-column';
import { __iconData as ChartNoAxesColumnIncreasing } from 'lucide-react-native/icons/chart-no-axes-column-increasing';
import { __iconData as Check } from 'lucide-react-native/icons/check';
import { __iconData as ChefHat } from 'lucide-react-native/icons/chef-hat';
import { __iconData as ChevronDown } from 'lucide-react-native/icons/chevron-down';
import { __iconData as ChevronLeft } from 'lucide-react-native/icons/chevron-left';
import { __iconData as ChevronRight } from 'lucide-react-native/icons/chevron-right';
import { __iconData as ChevronUp } from 'lucide-react-native/icons/chevron-up';
import { __iconData as CircleQuestionMark } from 'lucide-react-native/icons/circle-question-mark';
import { __iconData as Clock } from 'lucide-react-native/icons/clock';
import { __iconData as Cloud } from 'lucide-react-native/icons/cloud';
import { __iconData as CloudCheck } from 'lucide-react-native/icons/cloud-check';
import { __iconData as CloudOff } from 'lucide-react-native/icons/cloud-off';
import { __iconData as Coffee } from 'lucide-react-native/icons/coffee';
import { __iconData as Coins } from 'lucide-react-native/icons/coins';
import { __iconData as Columns3 } from 'lucide-react-native/icons/columns-3';
import { __iconData as Cookie } from 'lucide-react-native/icons/cookie';
import { __iconData as Copy } from 'lucide-react-native/icons/copy';
import { __iconData as CreditCard } from 'lucide-react-native/icons/credit-card';
import { __iconData as Croissant } from 'lucide-react-native/icons/croissant';
import { __iconData as Crown } from 'lucide-react-native/icons/crown';
import { __iconData as CupSoda } from 'lucide-react-native/icons/cup-soda';
import { __iconData as Delete } from 'lucide-react-native/icons/delete';
import { __iconData as DoorOpen } from 'lucide-react-native/icons/door-open';
import { __iconData as Ellipsis } from 'lucide-react-native/icons/ellipsis';
import { __iconData as Eye } from 'lucide-react-native/icons/eye';
import { __iconData as EyeOff } from 'lucide-react-native/icons/eye-off';
import { __iconData as FingerprintPattern } from 'lucide-react-native/icons/fingerprint-pattern';
import { __iconData as Flashlight } from 'lucide-react-native/icons/flashlight';
import { __iconData as Funnel } from 'lucide-react-native/icons/funnel';
import { __iconData as Gift } from 'lucide-react-native/icons/gift';
import { __iconData as Globe } from 'lucide-react-native/icons/globe';
import { __iconData as Grid2x2 } from 'lucide-react-native/icons/grid-2x2';
import { __iconData as Grip } from 'lucide-react-native/icons/grip';
import { __iconData as HandPlatter } from 'lucide-react-native/icons/hand-platter';
import { __iconData as IceCreamCone } from 'lucide-react-native/icons/ice-cream-cone';
import { __iconData as IdCard } from 'lucide-react-native/icons/id-card';
import { __iconData as Inbox } from 'lucide-react-native/icons/inbox';
import { __iconData as Info } from 'lucide-react-native/icons/info';
import { __iconData as Landmark } from 'lucide-react-native/icons/landmark';
import { __iconData as Languages } from 'lucide-react-native/icons/languages';
import { __iconData as Layers } from 'lucide-react-native/icons/layers';
import { __iconData as LayoutDashboard } from 'lucide-react-native/icons/layout-dashboard';
import { __iconData as LayoutGrid } from 'lucide-react-native/icons/layout-grid';
import { __iconData as Link } from 'lucide-react-native/icons/link';
import { __iconData as ListOrdered } from 'lucide-react-native/icons/list-ordered';
import { __iconData as Lock } from 'lucide-react-native/icons/lock';
import { __iconData as LockOpen } from 'lucide-react-native/icons/lock-open';
import { __iconData as LogOut } from 'lucide-react-native/icons/log-out';
import { __iconData as Mail } from 'lucide-react-native/icons/mail';
import { __iconData as MapDrawing } from 'lucide-react-native/icons/map';
import { __iconData as MapPin } from 'lucide-react-native/icons/map-pin';
import { __iconData as MenuIcon } from 'lucide-react-native/icons/menu';
import { __iconData as Merge } from 'lucide-react-native/icons/merge';
import { __iconData as MessageCircle } from 'lucide-react-native/icons/message-circle';
import { __iconData as Minus } from 'lucide-react-native/icons/minus';
import { __iconData as Monitor } from 'lucide-react-native/icons/monitor';
import { __iconData as Package } from 'lucide-react-native/icons/package';
import { __iconData as Pause } from 'lucide-react-native/icons/pause';
import { __iconData as Pencil } from 'lucide-react-native/icons/pencil';
import { __iconData as Percent } from 'lucide-react-native/icons/percent';
import { __iconData as Bike } from 'lucide-react-native/icons/person-cycling';
import { __iconData as Phone } from 'lucide-react-native/icons/phone';
import { __iconData as Plus } from 'lucide-react-native/icons/plus';
import { __iconData as Printer } from 'lucide-react-native/icons/printer';
import { __iconData as QrCode } from 'lucide-react-native/icons/qr-code';
import { __iconData as ReceiptText } from 'lucide-react-native/icons/receipt-text';
import { __iconData as RefreshCw } from 'lucide-react-native/icons/refresh-cw';
import { __iconData as RotateCcw } from 'lucide-react-native/icons/rotate-ccw';
import { __iconData as History } from 'lucide-react-native/icons/rotate-ccw-clock';
import { __iconData as RotateCw } from 'lucide-react-native/icons/rotate-cw';
import { __iconData as Rows2 } from 'lucide-react-native/icons/rows-2';
import { __iconData as Scale } from 'lucide-react-native/icons/scale';
import { __iconData as ScanBarcode } from 'lucide-react-native/icons/scan-barcode';
import { __iconData as Scissors } from 'lucide-react-native/icons/scissors';
import { __iconData as Search } from 'lucide-react-native/icons/search';
import { __iconData as Send } from 'lucide-react-native/icons/send';
import { __iconData as Settings } from 'lucide-react-native/icons/settings';
import { __iconData as Shield } from 'lucide-react-native/icons/shield';
import { __iconData as ShoppingBag } from 'lucide-react-native/icons/shopping-bag';
import { __iconData as ShoppingCart } from 'lucide-react-native/icons/shopping-cart';
import { __iconData as Sigma } from 'lucide-react-native/icons/sigma';
import { __iconData as Smartphone } from 'lucide-react-native/icons/smartphone';
import { __iconData as Soup } from 'lucide-react-native/icons/soup';
import { __iconData as Sparkle } from 'lucide-react-native/icons/sparkle';
import { __iconData as Sparkles } from 'lucide-react-native/icons/sparkles';
import { __iconData as Split } from 'lucide-react-native/icons/split';
import { __iconData as Sprout } from 'lucide-react-native/icons/sprout';
import { __iconData as Square } from 'lucide-react-native/icons/square';
import { __iconData as SquarePen } from 'lucide-react-native/icons/square-pen';
import { __iconData as Stamp } from 'lucide-react-native/icons/stamp';
import { __iconData as Store } from 'lucide-react-native/icons/store';
import { __iconData as Tag } from 'lucide-react-native/icons/tag';
import { __iconData as TicketCheck } from 'lucide-react-native/icons/ticket-check';
import { __iconData as ToggleRight } from 'lucide-react-native/icons/toggle-right';
import { __iconData as Trash2 } from 'lucide-react-native/icons/trash';
import { __iconData as TriangleAlert } from 'lucide-react-native/icons/triangle-exclamation-point';
import { __iconData as Truck } from 'lucide-react-native/icons/truck';
import { __iconData as Type } from 'lucide-react-native/icons/type';
import { __iconData as Upload } from 'lucide-react-native/icons/upload';
import { __iconData as User } from 'lucide-react-native/icons/user';
import { __iconData as UserPlus } from 'lucide-react-native/icons/user-plus';
import { __iconData as Users } from 'lucide-react-native/icons/users';
import { __iconData as Utensils } from 'lucide-react-native/icons/utensils';
import { __iconData as Wallet } from 'lucide-react-native/icons/wallet';
import { __iconData as Wifi } from 'lucide-react-native/icons/wifi';
import { __iconData as WifiOff } from 'lucide-react-native/icons/wifi-off';
import { __iconData as Wrench } from 'lucide-react-native/icons/wrench';
import { __iconData as X } from 'lucide-react-native/icons/x';
import { type ComponentType, memo } from 'react';
import { useThemeOnly } from '../theme/useTheme';
import { drawLines } from './drawLines';

/**
 * Everything is optional, so `<I.Check />` alone is a complete icon. These four are also all that
 * reaches the drawing: `icon` hands them on by name, so a further prop added here has no effect
 * until it is passed on there as well.
 */
export interface IconProps {
  /**
   * 20 when left out. A size of 0 is kept as it is, because only null and undefined give way to
   * the default.
   */
  size?: number;
  /**
   * Left out, the icon takes the theme's text colour and changes with it. A colour given here wins
   * over the theme and stays the same when the theme changes, unless the caller takes it from the
   * theme and passes the new one.
   */
  color?: string;
  /**
   * 1.8 when left out, a little finer than the 2 that Lucide itself uses. Icons shown side by side
   * should share one value, or they look unequally bold.
   */
  strokeWidth?: number;
  /**
   * "none" when left out, which leaves the shapes hollow, as in SVG. A colour here fills them,
   * while `color` goes on setting the lines, so a solid icon in one colour needs both.
   */
  fill?: string;
}
/**
 * What the rest of the application sees of an icon: a component with these props, and nothing of
 * Lucide or of how it is drawn. The entries of `I` are checked against it, so an icon made in
 * another way fits in the table too, as long as it accepts the same props.
 */
export type IconComponent = ComponentType<IconProps>;

/** A drawing in the theme's ink, which keeps its size in a tight row. Remembered, since drawings are slow. */
export function icon(lines: LucideIconData): IconComponent {
  // Made once for each call of `icon`, outside the component below. Created during a render, it
  // would be a new component type each time, and React would throw away the old drawing and mount
  // another. For the same reason `icon` itself belongs at the top of a module and not inside a
  // component.
  const Drawing = drawLines(lines);
  // `memo` compares the props one by one, and as these are numbers and strings, equal values are
  // enough to skip the drawing when a parent renders again. A list that scrolls or a total that
  // changes thus leaves its icons alone. An object or a function among the props would undo this,
  // unless the caller kept the same one between renders.
  return memo((props: IconProps) => {
    // Read inside the remembered component on purpose: an update that comes from a hook isn't held
    // back by `memo`, so a change of theme still reaches icons whose props stay the same. The hook
    // runs even if a colour is given, because React needs the same hooks in the same order at
    // every render.
    const { text } = useThemeOnly();
    // The defaults are filled in one by one with `??`, so a prop passed on as undefined counts as
    // left out: `size={undefined}` still draws at 20. Spreading the props over an object of
    // defaults would let that undefined win. With `||` instead, a stroke width of 0 would turn
    // into 1.8.
    return (
      <Drawing
        size={props.size ?? 20}
        color={props.color ?? text}
        strokeWidth={props.strokeWidth ?? 1.8}
        fill={props.fill ?? 'none'}
      />
    );
  });
}

/** The icons of the application by our own names; screens may look one up by a name held in a table. */
export const I = {
  Toggle: icon(ToggleRight),
  Stamp: icon(Stamp),
  ListOrdered: icon(ListOrdered),
  Landmark: icon(Landmark),
  IdCard: icon(IdCard),
  CalendarClock: icon(CalendarClock),
  AlertTri: icon(TriangleAlert),
  Armchair: icon(Armchair),
  ArrowL: icon(ArrowLeft),
  ArrowR: icon(ArrowRight),
  ArrowU: icon(ArrowUp),
  Backspace: icon(Delete),
  Bag: icon(ShoppingBag),
  Ban: icon(Ban),
  Bell: icon(Bell),
  Bike: icon(Bike),
  BookOpen: icon(BookOpen),
  Box: icon(Package),
  Bricks: icon(BrickWall),
  Broom: icon(BrushCleaning),
  Building: icon(Building2),
  Cake: icon(CakeSlice),
  Calc: icon(Calculator),
  Calendar: icon(Calendar),
  Camera: icon(Camera),
  Card: icon(CreditCard),
  Cash: icon(Banknote),
  Chart: icon(ChartNoAxesColumn),
  Chat: icon(MessageCircle),
  Check: icon(Check),
  ChefHat: icon(ChefHat),
  Chevron: icon(ChevronRight),
  ChevronD: icon(ChevronDown),
  ChevronL: icon(ChevronLeft),
  ChevronU: icon(ChevronUp),
  Clock: icon(Clock),
  Cloud: icon(Cloud),
  CloudCheck: icon(CloudCheck),
  CloudOff: icon(CloudOff),
  Coffee: icon(Coffee),
  Coin: icon(Coins),
  Columns: icon(Columns3),
  Cookie: icon(Cookie),
  Copy: icon(Copy),
  Croissant: icon(Croissant),
  Crown: icon(Crown),
  CupSoda: icon(CupSoda),
  Door: icon(DoorOpen),
  Edit: icon(SquarePen),
  Eye: icon(Eye),
  EyeOff: icon(EyeOff),
  Fingerprint: icon(FingerprintPattern),
  Funnel: icon(Funnel),
  Gift: icon(Gift),
  Globe: icon(Globe),
  Grid: icon(LayoutGrid),
  HandOver: icon(HandPlatter),
  Help: icon(CircleQuestionMark),
  History: icon(History),
  Hold: icon(Pause),
  IceCream: icon(IceCreamCone),
  Inbox: icon(Inbox),
  Info: icon(Info),
  Keypad: icon(Grip),
  Language: icon(Languages),
  Layers: icon(Layers),
  Layout: icon(LayoutDashboard),
  Letters: icon(Type),
  Link: icon(Link),
  Lock: icon(Lock),
  LockOpen: icon(LockOpen),
  Logout: icon(LogOut),
  Mail: icon(Mail),
  Map: icon(MapDrawing),
  Merge: icon(Merge),
  Menu: icon(MenuIcon),
  Minus: icon(Minus),
  Monitor: icon(Monitor),
  More: icon(Ellipsis),
  Pencil: icon(Pencil),
  Percent: icon(Percent),
  Phone: icon(Phone),
  Pin: icon(MapPin),
  Plant: icon(Sprout),
  Plate: icon(Utensils),
  Plus: icon(Plus),
  Print: icon(Printer),
  Qr: icon(QrCode),
  Receipt: icon(ReceiptText),
  Refresh: icon(RefreshCw),
  RotateCcw: icon(RotateCcw),
  RotateCw: icon(RotateCw),
  Rows: icon(Rows2),
  Scale: icon(Scale),
  Scan: icon(ScanBarcode),
  Scissors: icon(Scissors),
  Search: icon(Search),
  Send: icon(Send),
  Settings: icon(Settings),
  Shield: icon(Shield),
  ShoppingCart: icon(ShoppingCart),
  Sigma: icon(Sigma),
  Smartphone: icon(Smartphone),
  Soup: icon(Soup),
  Sparkle: icon(Sparkle),
  Sparkles: icon(Sparkles),
  Split: icon(Split),
  Square: icon(Square),
  Stairs: icon(ChartNoAxesColumnIncreasing),
  Store: icon(Store),
  Swap: icon(ArrowLeftRight),
  Table: icon(Grid2x2),
  Tag: icon(Tag),
  Ticket: icon(TicketCheck),
  Torch: icon(Flashlight),
  Trash: icon(Trash2),
  Truck: icon(Truck),
  Upload: icon(Upload),
  User: icon(User),
  UserPlus: icon(UserPlus),
  Users: icon(Users),
  Wallet: icon(Wallet),
  Wifi: icon(Wifi),
  WifiOff: icon(WifiOff),
  Wrench: icon(Wrench),
  X: icon(X),
} satisfies Record<string, IconComponent>;

/**
 * The keys of `I` as a union, so a table can hold 'Bike' and a screen can draw `I[name]` with the
 * compiler checking the spelling. This works because `I` is declared with `satisfies`: annotated
 * as a `Record<string, IconComponent>`, its keys would widen to any string and a typing error
 * would only show as an undefined component at run time. The names are our own and often differ
 * from Lucide's: it is 'Plate' and not 'Utensils', 'Stairs' and not 'ChartNoAxesColumnIncreasing'.
 * Renaming a key changes this type, and the compiler then points to typed uses of the old name.
 */
export type IconName = keyof typeof I;
