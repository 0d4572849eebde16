/*
 * Lets a student choose how to check in, and leads from the choice to the scanner, the keypad or
 * an immediate request. `choose` decides whether a way may start, `start` begins it, and `send`
 * handles the answer for all three. Success closes the dialog; a refusal leads to a card with a
 * retry or, if the teacher has switched to another way, back to the choice with a toast. The state
 * `entering` and `refusal` select what is shown, and the choice appears when both are empty.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HomeActions } from '#/actions';
import type { ApiResponse, RefusedResponse } from '#/actions/action';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  Button,
  CustomImage,
  CustomPressable,
  DialogBody,
  DialogCard,
  IconButton,
  MainTitle,
  Title,
  useQuery,
  useSubmit,
} from '#/components';
import { type CheckInMethod, checkInProblem } from '#/domain/checkIns';
import type { CheckIn, LiveClass } from '#/domain/records';
import { readScanned } from '#/domain/scanned';
import { toast_cancel, toast_fail, toast_success, UNREACHABLE, withSpinner } from '#/feedback/toast';
import { checkInRefusalText, isCheckedIn, NOT_A_CHECK_IN_CODE } from '#/flows/checkIn';
import { cameraScanDialog } from '#/flows/scan/notices';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { dispatchAsync } from '#/session/session';
import { CheckInCodeEntry } from './CheckInCodeEntry';
import { CheckInScanner } from './CheckInScanner';

const ways: { way: CheckInMethod; title: string; icon: IconName; color: string }[] = [
  { way: 'scan', title: '扫码签到', icon: 'scan', color: colors.BLUE },
  { way: 'code', title: '签到码签到', icon: 'keypad', color: colors.YELLOW },
  { way: 'tap', title: '一键签到', icon: 'tap', color: colors.ORANGE },
];

/** Students often open the dialog before the check-in, and no event announces that it has opened or allows another way. */
const POLL_MS = 4000;

type StudentCheckInProps = {
  liveClass: LiveClass;
  /** the open check-in, if there was one when the dialog opened */
  checkIn?: CheckIn;
  onClose: () => void;
};

/** A student checks in to the class, in one of the ways that the teacher allows. */
export function StudentCheckIn({ liveClass, checkIn: initial, onClose }: StudentCheckInProps) {
  // The class's own `id` is what the requests call `course_id`, while `group_id` names the course.
  const { group_id, id: course_id } = liveClass;
  const [entering, setEntering] = useState<CheckInMethod>();
  // Keeps the way along with the refusal, because the text depends on it and a retry starts the
  // same way again.
  const [refusal, setRefusal] = useState<RefusedResponse & { way: CheckInMethod }>();
  const { submit } = useSubmit();
  // Separate from `submit`, because a tap nests the two: `choice.submit` runs `choose`, which
  // calls `submit` for the request itself.
  const choice = useSubmit();
  const [checkIn, setCheckIn] = useState(initial);
  // Takes the first check-in of the list; an empty list clears the state, so that all ways are
  // judged without one. A failed load leaves the last known check-in in place.
  const loadCheckIn = async () => {
    const answer = await HomeApi.registerSigning({ group_id, course_id });
    if (answer?.success) setCheckIn(answer.data[0]);
    return answer;
  };
  const isChoosing = !entering && !refusal;
  // Polls while the choice is visible, and stops for the scanner, the keypad and the refusal card,
  // where the list of ways is not shown.
  useQuery(() => inBackground(loadCheckIn), { group_id, course_id }, { pollMs: isChoosing ? POLL_MS : undefined });

  // `entering` must be cleared, too: the render below looks at it first, so the keypad or scanner
  // would otherwise cover the card.
  const showRefusal = (way: CheckInMethod, refused: RefusedResponse) => {
    setRefusal({ ...refused, way });
    setEntering(undefined);
  };
  const send = async (way: CheckInMethod, successText: string, request: Promise<ApiResponse>) => {
    const answer = await request;
    // The scanner keeps scanning, and the button can be pressed again.
    if (!answer && way !== 'code') return;
    if (answer?.success) {
      toast_success(successText);
      return onClose();
    }
    toast_cancel();
    // Only a typed code gets here without an answer, since the other ways have returned above. It
    // is turned into a refusal so that the card offers the keypad again.
    if (!answer) return showRefusal(way, { success: false, code: 0, message: UNREACHABLE });
    // The teacher may have switched to another way meanwhile: the choice shows which.
    const latest = await inBackground(loadCheckIn);
    // Stays undefined if the reload fails or no check-in is open. There is no reason to give then,
    // and the card shows the original refusal.
    const running = latest?.success ? latest.data[0] : undefined;
    // Example: a code is sent while the teacher switches to the tap. The reloaded check-in bars
    // `code`, so the keypad closes and a toast gives the reason. A student who is checked in
    // already skips this and sees the card, which says so.
    const reason = running && !isCheckedIn(answer) && checkInProblem(way, running);
    if (!reason) return showRefusal(way, answer);
    setEntering(undefined);
    toast_fail(reason, 3);
  };
  const onScanned = async (text: string) => {
    const found = readScanned(text);
    const { qrtype, register_id } = found.kind === 'code' ? found.code : {};
    // Both parts are needed. A link with `qrtype=SIGNIN` but no `register_id` gets the same
    // refusal as an unrelated code, and nothing is sent.
    if (qrtype !== 'SIGNIN' || !register_id)
      return showRefusal('scan', { success: false, code: 0, message: NOT_A_CHECK_IN_CODE });
    await send('scan', '签到成功', dispatchAsync(HomeActions.checkIn({ register_id })));
  };
  const onTyped = (code: string) =>
    submit(() => withSpinner(() => send('code', '签到码签到成功', dispatchAsync(HomeActions.checkInByCode({ code })))));
  // Only the tap sends something right away. The code way just opens the keypad, and the scan way
  // opens the scanner from the callback of `cameraScanDialog`, so it may not open at all.
  const start: Record<CheckInMethod, () => void> = {
    scan: () => void cameraScanDialog(() => setEntering('scan')),
    code: () => setEntering('code'),
    tap: () =>
      submit(() =>
        withSpinner(() => send('tap', '一键签到成功', HomeApi.registerFast({ group_id, course_id, check_type: 7 }))),
      ),
  };
  // A way that is allowed as far as the dialog knows starts without a request. If it looks barred,
  // the check-in is loaded first, because the teacher may have allowed it since the last poll.
  const choose = async (way: CheckInMethod) => {
    // After a refusal, the check-in may have closed, or another one may have opened.
    const isRetry = refusal !== undefined;
    if (isRetry || checkInProblem(way, checkIn)) {
      const answer = await loadCheckIn();
      // Without a fresh answer nothing changes: the card or the choice stays as it is, and the
      // student can press again.
      if (!answer?.success) return;
      // Cleared before the reason is checked, so that a retry which can't go on ends at the choice
      // and not at the old card.
      setRefusal(undefined);
      const [latest] = answer.data;
      // A retry knows that there was a check-in, so an empty list means that it has closed. On a
      // first attempt, `checkInProblem` words the missing check-in itself.
      const reason = isRetry && !latest ? '签到已关闭' : checkInProblem(way, latest);
      if (reason) return toast_fail(reason);
    }
    start[way]();
  };

  if (entering === 'scan') return <CheckInScanner onRead={onScanned} onClose={onClose} />;
  if (entering === 'code') return <CheckInCodeEntry onCode={onTyped} onClose={onClose} />;
  if (refusal)
    return (
      <Refusal
        {...refusal}
        onRetry={() => choice.submit(() => withSpinner(() => choose(refusal.way)))}
        onClose={onClose}
      />
    );
  return (
    <DialogCard title="选择签到方式" onClose={onClose}>
      <DialogBody style={styles.ways}>
        {ways.map(({ way, title, icon, color }) => {
          // Greys the way and shows a lock, but leaves it pressable: the press is what makes
          // `choose` look for a newer check-in.
          const isBarred = Boolean(checkInProblem(way, checkIn));
          const tint = isBarred ? colors.LimitGRAY : color;
          const Icon = AppIcon[isBarred ? 'lock' : icon];
          return (
            <CustomPressable
              key={way}
              style={[styles.way, { borderColor: tint }]}
              hitSlop={SLOP}
              onPress={() => choice.submit(() => withSpinner(() => choose(way)))}
            >
              <Icon size={sizes.BigIcon} color={isBarred ? colors.PLACEHOLDER : color} />
              <MainTitle title={title} style={isBarred ? styles.barred : styles.allowed} />
            </CustomPressable>
          );
        })}
      </DialogBody>
    </DialogCard>
  );
}

type RefusalProps = RefusedResponse & { way: CheckInMethod; onRetry: () => void; onClose: () => void };

/**
 * Shows why a check-in was refused. Being checked in already arrives as a refusal as well, but
 * then the failure heading and the retry are left out, as there is nothing to repeat.
 */
function Refusal({ way, onRetry, onClose, ...refused }: RefusalProps) {
  const isDone = isCheckedIn(refused);
  return (
    <DialogCard label="签到" onClose={onClose}>
      <View style={styles.refusal}>
        <CustomImage source={require('#/assets/img/classroom/sign_remind.svg')} style={styles.picture} />
        {!isDone && <MainTitle title="签到失败" style={styles.failed} />}
        <Title title={checkInRefusalText(way, refused)} style={styles.reason} />
        {!isDone && (
          <Button text="重新签到" type={BUTTON_TYPE.ORANGE} size={AGAIN} style={styles.again} onPress={onRetry} />
        )}
        <IconButton icon="close" label="关闭" style={styles.cross} onPress={onClose} />
      </View>
    </DialogCard>
  );
}

/**
 * Each way is 40 high, so 2 more above and below make 44 to touch. The gap of 16 between the ways
 * keeps these areas from overlapping.
 */
const SLOP = { top: 2, bottom: 2 };
const AGAIN = { height: 48, fontSize: 18 };
const styles = StyleSheet.create({
  ways: { gap: 16, paddingBottom: 20 },
  way: { ...baseStyles.row_hc_vc, gap: 8, height: 40, borderWidth: 1, borderRadius: sizes.SmallRadius },
  allowed: { color: colors.LIGHTBLACK },
  barred: { color: colors.PLACEHOLDER },
  refusal: { ...baseStyles.column_hc, gap: 12, padding: 20 },
  picture: { width: 140, height: 116 },
  failed: { fontSize: 20, lineHeight: 28 },
  reason: { textAlign: 'center', color: colors.MIDDLEBLACK },
  again: { alignSelf: 'stretch', marginTop: 4 },
  cross: { ...baseStyles.row_hc_vc, position: 'absolute', top: 8, right: 8, width: sizes.Touch, height: sizes.Touch },
});
