/*
 * Plays the game in beats on one state object, `drum`: `step` says who holds the flower,
 * `isRunning` whether it moves, and `left` is set once a stop has begun. The interval advances the
 * drum until `left` is 0, then hands the holder to `pick.select` and puts the drum to rest. While
 * `pick.picked` is set, the card replaces the stage; closing it leads back to the resting drum, or
 * ends the round if nobody is waiting.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Avatar, ClassButton, Desc, getCourseAvatarUrl, useBack, useSubmit } from '#/components';
import { advanceDrum, type Candidate, type Drum, holderAt, stopDrum, visibleSlots } from '#/domain/classroomPick';
import { toast_info } from '#/feedback/toast';
import { ClassNames } from '../ClassNames';
import { PickedCard } from './PickedCard';
import { Stage, StagePicture } from './Stage';
import { useInterval } from './useInterval';
import type { RunProps } from './usePick';

const BEAT_MS = 300;

/** The flower is passed on until the drum stops; whoever holds it then is picked, and is out of the game. */
export function DrumFlower({ pick, pool, class_ids, leave }: RunProps) {
  const [drum, setDrum] = useState<Drum>({ step: 0, isRunning: true });
  const { busy, submit } = useSubmit();
  const { step, isRunning, left } = drum;
  // Derived from `turns` on each render, so who was picked drops out of the circle without a
  // second list to keep in step.
  const waiting = pool.filter(({ id }) => !pick.turns.includes(id));
  const isStopping = left !== undefined;

  const end = () => {
    pick.reset();
    leave();
  };
  // Off while a card shows: going back must then close the card, not end the game.
  useBack(end, !pick.picked);
  // A beat with `left` undefined or above 0 just moves the drum on. At 0 it picks: the new state
  // has no `left`, so the next render passes undefined and not 'stopping'.
  useInterval(BEAT_MS, isStopping ? 'stopping' : isRunning ? 'running' : undefined, () => {
    if (left !== 0) return setDrum(advanceDrum(drum));
    // Read from the same `step` that is on screen, so the lit slot is the one picked.
    const holder = holderAt(waiting, step);
    setDrum({ step, isRunning: false });
    if (holder) submit(() => pick.select(holder));
  });

  if (pick.picked)
    return (
      <PickedCard
        pick={pick}
        onBack={() => {
          pick.close();
          // With a pool of two and both ids in `turns`, `waiting` is empty here and the round
          // ends; otherwise the drum rests until the teacher goes on.
          if (waiting.length) return;
          toast_info('本轮击鼓传花已结束');
          end();
        }}
      />
    );
  return (
    <Stage
      above={!pick.schema && <ClassNames class_ids={class_ids} />}
      bottom={
        <View style={styles.buttons}>
          <ClassButton text="返回" ghost disabled={busy} size={SIZE} style={styles.button} onPress={end} />
          <ClassButton
            text={isRunning ? '暂停' : '继续'}
            busy={busy}
            size={SIZE}
            style={styles.button}
            onPress={() => setDrum(isRunning ? stopDrum(drum) : { ...drum, isRunning: true })}
          />
        </View>
      }
    >
      <StagePicture source={require('#/assets/img/classroom/drum_flower.svg')} />
      <View style={styles.row}>
        {visibleSlots(waiting, step).map((slot, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the slots stay, the flower moves
          <Slot key={place} isGroup={pick.schema !== undefined} {...slot} />
        ))}
      </View>
    </Stage>
  );
}

type SlotProps = { holder?: Candidate; isShown: boolean; isLit: boolean; isGroup: boolean };

function Slot({ holder, isShown, isLit, isGroup }: SlotProps) {
  const Icon = isGroup ? AppIcon.group : AppIcon.user;
  // Later styles win: the lit circle is 68 wide, not 48, and a shown group has a red border even
  // when unlit.
  const circle = [styles.circle, isLit && styles.lit, isShown && isGroup && styles.shown];
  return (
    <View style={styles.slot} aria-current={isLit}>
      <View style={styles.place}>
        {isShown && !isGroup && holder ? (
          <Avatar avatar={getCourseAvatarUrl(holder.id)} cache="default" style={circle} />
        ) : (
          <View style={circle}>
            <Icon size={isLit ? 36 : 26} color={colors.WHITE} />
          </View>
        )}
      </View>
      {isShown && <Desc text={holder?.name} numberOfLines={1} style={[styles.name, isLit && styles.loud]} />}
    </View>
  );
}

const SIZE = { height: 56, fontSize: 20 };
const round = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });
const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12, marginHorizontal: sizes.WarpRowDistance },
  button: { flex: 1, width: 'auto', marginHorizontal: 0 },
  row: { flexDirection: 'row', justifyContent: 'center', marginTop: 24 },
  slot: { alignItems: 'center', flex: 1, maxWidth: 80, height: 104, gap: 4 },
  place: { ...baseStyles.row_hc_vc, height: 72 },
  circle: { ...baseStyles.row_hc_vc, ...round(48), borderWidth: 2, borderColor: colors.WHITE },
  lit: { ...round(68), borderWidth: 3, borderColor: colors.RED },
  shown: { borderColor: colors.RED },
  name: { fontSize: sizes.MainTitleFont, lineHeight: 24, color: colors.LimitGRAY },
  loud: { fontWeight: 'bold', color: colors.WHITE },
});
