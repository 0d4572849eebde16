/** The app's colours. Screens take them by name, so that the whole app looks like one. */
export const colors = {
  BLUE: '#40A9FF',
  DEEPBLUE: '#445195',
  MIDDLEBLUE: '#BEE2FF',
  LIGHT2BLUE: '#6BE1E4',
  LIGHT3BLUE: '#0ABCD6',
  LIGHT4BLUE: '#e4f2ff',
  LIGHTBLUE: '#F1F8FF',
  BG: '#F5F5F5',
  PLACEHOLDER: '#999999',
  LimitGRAY: '#D9D9D9',
  LIGHTGRAY: '#F1F1F1',
  MIDDLEGRAY: '#F9F9F9',
  GRAY: '#EBEDF0',
  NavTitle: '#404040',
  ORANGE: '#FF931E',
  YELLOW: '#FCBB34',
  MIDDLEYELLOW: '#FFDA8D',
  LIGHTYELLOW: '#FFFBF3',
  BLACK: '#000000',
  MIDDLEBLACK: '#666666',
  LIGHTBLACK: '#333333',
  WHITE: '#FFFFFF',
  BROWN: '#FFF4E8',
  GREEN: '#1EB38F',
  DARK: '#0D1430',
  /** cards on dark pages */
  DARKBLUE: '#2B3462',
  DEEPGREEN: '#167C80',
  LIGHTGREEN: '#61BFAD',
  MIDDLEGREEN: '#39DAC7',
  RED: '#FF4040',
  DEEPRED: '#8C2222',
  LIGHT_RED: '#FF7777',
  PINK: '#FF8B8B',
  PURPLE: '#C9B7FC',
} as const;

/** Font sizes, icon sizes, corners and distances, in layout units. Nothing scales with the screen. */
export const sizes = {
  MainTitleFont: 16,
  TitleFont: 15,
  SubtitleFont: 13,
  BigMoreIcon: 24,
  BigIcon: 20,
  MiddleIcon: 16,
  SmallIcon: 12,
  AvatarIcon: 36,
  PressableSlop: 8,
  /** the least side of what a finger has to meet */
  Touch: 44,
  /** Screens that are not this high have no room to spare. */
  LowScreen: 740,
  SmallRadius: 4,
  MiddleRadius: 8,
  BigRadius: 12,
  WarpInRowDistance: 12,
  WarpInColumnDistance: 16,
  WarpInItemLineDistance: 12,
  WarpInTextLineDistance: 8,
  WarpRowDistance: 12,
  WarpColumnDistance: 10,
  StaticWarpInColumnDistance: 10,
  ListWarpInColumnDistance: 10,
} as const;

const row = { flexDirection: 'row' } as const;
const column = { flexDirection: 'column' } as const;

/** Direction and placement only: h and v name the axis; c is centred, sb space between, sa space around. */
export const baseStyles = {
  row_vc: { ...row, alignItems: 'center' },
  row_hc_vc: { ...row, justifyContent: 'center', alignItems: 'center' },
  row_hsb_vc: { ...row, justifyContent: 'space-between', alignItems: 'center' },
  row_hsa_vc: { ...row, justifyContent: 'space-around', alignItems: 'center' },
  column_hc_vc: { ...column, justifyContent: 'center', alignItems: 'center' },
  column_hc: { ...column, alignItems: 'center' },
  column_vc: { ...column, justifyContent: 'center' },
  column_vsb: { ...column, justifyContent: 'space-between' },
  column_vsa: { ...column, justifyContent: 'space-around' },
} as const;
