/*
 * Shows the class how to check in and lets the teacher change the ways of doing so. The panel
 * holds no settings itself: they come in from `useCheckInSettings`, and each control sends its
 * change through `changeCode` or `changeWay` under a spinner. Check-in by tap takes precedence: it
 * replaces the QR code with a notice, hides the digits and disables the controls of the code.
 * Otherwise the QR code is shown, and the digits join it if typing the code is allowed.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  browserOnly,
  CheckCircleItem,
  CustomSelect,
  Desc,
  LineSeparator,
  Title,
  useAppSize,
} from '#/components';
import { QrCode } from '#/components/pictures/QrCode';
import { BY_CODE, BY_TAP, NEVER_REFRESHES, TYPED_CODE_ALLOWED, TYPED_CODE_FORBIDDEN } from '#/domain/checkIns';
import { withSpinner } from '#/feedback/toast';
import { getApiPrefix } from '#/net/prefix';
import type { useCheckInSettings } from './useCheckInSettings';

/**
 * Seconds between two codes when the teacher turns the dynamic code on. It is one of `PERIODS`, so
 * the select has an entry for it, and it also serves as the select's placeholder.
 */
const DEFAULT_PERIOD = 30;
/**
 * Values are in seconds and double as labels: 60 becomes "60秒".
 */
const PERIODS = [10, 30, 60, 120, 300].map((value) => ({ label: `${value}秒`, value }));
const CHECKBOX = { isCircle: false, size: 20, checkColor: colors.BLUE } as const;

/** The link in the QR code, in the format that the student's app and the school's other apps expect. */
const linkOf = (code: string, register_id: string) => {
  // Both values are quoted so that they can't break the query: a code `1&2` would otherwise end at
  // the `&`, and becomes `1%262`.
  const [quotedCode, id] = [code, register_id].map(encodeURIComponent);
  // Without a known prefix the link starts at `classroomSigninQRCode/`, since `undefined` would
  // otherwise be written into it as a word.
  return `${getApiPrefix('base_homepage') ?? ''}classroomSigninQRCode/?code=${quotedCode}&register_id=${id}&qrtype=SIGNIN`;
};

/**
 * Derived from the hook's return type, so a change of the hook shows up here as a type error. The
 * import is for the type only: whoever renders the panel calls the hook and passes the result on.
 */
type CheckInCodePanelProps = ReturnType<typeof useCheckInSettings> & { register_id: string };

/** The code of a check-in for the whole class to see, and the ways in which students may check in. */
export function CheckInCodePanel({ register_id, settings, changeCode, changeWay }: CheckInCodePanelProps) {
  // Until there is a code, an empty one stands in, so the link can still be built. The parameter
  // of `change` below is also named `code`, but it is a set of changed settings, not this string.
  const { code = '', is_allow_code, refresh_second, sign_in_type } = settings;
  // Small windows get smaller content: digits of 44 instead of 56 below a width of 400, and a QR
  // code of 160 instead of 240 on a low screen.
  const { width, isLow } = useAppSize();
  // Each change waits for those before it.
  const change = (code: Parameters<typeof changeCode>[0]) => void withSpinner(() => changeCode(code));
  const isByTap = sign_in_type === BY_TAP;
  // Concerns typing only. The QR code contains the code as well and stays visible when typing is
  // forbidden.
  const mayTypeCode = is_allow_code === TYPED_CODE_ALLOWED;
  // One setting holds both the switch and the period: `NEVER_REFRESHES` means a fixed code, any
  // other value is the period. Turning the dynamic code off therefore overwrites the chosen
  // period, and turning it on again starts from 30.
  const isDynamic = refresh_second !== NEVER_REFRESHES;
  // Greys the titles of the two settings that are disabled during check-in by tap. Their marks
  // still show the stored values.
  const word = [styles.word, isByTap && styles.off];

  return (
    <ScrollView style={styles.card} contentContainerStyle={styles.content}>
      {mayTypeCode && !isByTap && (
        <View style={styles.code}>
          <Title title="签到码: " style={styles.about} />
          <Text style={[styles.digits, width < 400 && styles.small]}>{code}</Text>
        </View>
      )}
      <View style={styles.middle}>
        {isByTap ? (
          <>
            <View style={styles.disc}>
              <AppIcon.tap size={96} color={colors.BLUE} />
            </View>
            <Title title="已开启一键签到，学生进入课堂点击一键签到按钮即可签到" style={styles.tap} />
          </>
        ) : (
          <>
            <QrCode text={linkOf(code, register_id)} size={isLow ? 160 : 240} />
            <Desc text="您可以点击电脑上签到按钮同步签到码" style={styles.hint} />
          </>
        )}
      </View>
      <LineSeparator />
      <CheckCircleItem
        {...CHECKBOX}
        checked={isByTap}
        style={styles.setting}
        onPress={(on) => void withSpinner(() => changeWay(on ? BY_TAP : BY_CODE))}
      >
        <Title title="允许一键签到" style={styles.word} />
      </CheckCircleItem>
      <View style={styles.settings}>
        <CheckCircleItem
          {...CHECKBOX}
          checked={mayTypeCode}
          disabled={isByTap}
          style={styles.setting}
          onPress={(on) => change({ is_allow_code: on ? TYPED_CODE_ALLOWED : TYPED_CODE_FORBIDDEN })}
        >
          <Title title="允许输入签到码" style={word} />
        </CheckCircleItem>
        <CheckCircleItem
          {...CHECKBOX}
          checked={isDynamic}
          disabled={isByTap}
          style={styles.setting}
          onPress={(on) => change({ refresh_second: on ? DEFAULT_PERIOD : NEVER_REFRESHES })}
        >
          <Title title="动态签到码" style={word} />
        </CheckCircleItem>
        <CustomSelect
          title="签到码更新时间"
          data={PERIODS}
          value={refresh_second}
          placeholder={`${DEFAULT_PERIOD}秒`}
          disabled={!isDynamic || isByTap}
          width={90}
          onValueChange={(period) => {
            // Choosing the current period again sends nothing, so no request or spinner follows
            // from it.
            if (period !== refresh_second) change({ refresh_second: period });
          }}
        />
      </View>
    </ScrollView>
  );
}

/**
 * `flexGrow` on the content and on its middle part lets the QR code or the notice fill a tall
 * card, while the settings stay at the bottom. On a low screen the content scrolls instead.
 */
const styles = StyleSheet.create({
  card: {
    marginTop: sizes.WarpRowDistance,
    marginHorizontal: sizes.WarpRowDistance,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
  },
  // Leaves room for the button that overlaps the card.
  content: { flexGrow: 1, padding: sizes.WarpInRowDistance, paddingBottom: 55 },
  code: { ...baseStyles.row_hc_vc, flexWrap: 'wrap', alignItems: 'baseline', paddingTop: 8 },
  about: { fontSize: 18, color: colors.MIDDLEBLACK },
  digits: {
    fontSize: 56,
    lineHeight: 68,
    fontWeight: 'bold',
    fontVariant: ['tabular-nums'],
    color: colors.BLACK,
    // With large system fonts the code wraps: the two lines are equally long.
    maxWidth: '100%',
    textAlign: 'center',
    ...browserOnly({ wordBreak: 'break-all', textWrap: 'balance' }),
  },
  small: { fontSize: 44, lineHeight: 56 },
  middle: { ...baseStyles.column_hc_vc, flexGrow: 1, gap: 20 },
  hint: { color: colors.PLACEHOLDER },
  disc: { ...baseStyles.row_hc_vc, width: 176, height: 176, borderRadius: 88, backgroundColor: colors.LIGHT4BLUE },
  tap: { maxWidth: 340, fontSize: 20, lineHeight: 32, textAlign: 'center' },
  settings: { ...baseStyles.row_hsb_vc, flexWrap: 'wrap' },
  setting: { minHeight: sizes.Touch, alignSelf: 'flex-start' },
  word: { color: colors.LIGHTBLACK },
  off: { color: colors.PLACEHOLDER },
});
