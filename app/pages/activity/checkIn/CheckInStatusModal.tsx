/*
 * Shows a dialog with one square tile for each entry of STATUSES and, above them, the name with
 * the current status. Which tile counts as current follows from the `status` prop alone; no choice
 * is held in state here. Pressing another tile hands its number to onChoose through submit, while
 * pressing the current one just closes the dialog. After a choice the dialog stays until the
 * caller stops rendering it.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Layer, MainTitle, Title, useAppSize, useSubmit } from '#/components';
import { getCheckInStatus } from '#/domain/classroom';
import { STATUSES } from './statuses';

const GAP = 10;

type CheckInStatusModalProps = {
  name?: string;
  /** the current status, if known */
  status?: number;
  /**
   * Gets only a status that differs from the current one, and has to bring about the closing
   * itself.
   */
  onChoose: (status: number) => Promise<void>;
  onClose: () => void;
};

/** The teacher sets a student's attendance status. */
export function CheckInStatusModal({ name = '', status: currentStatus, onChoose, onClose }: CheckInStatusModalProps) {
  const app = useAppSize();
  const { submit } = useSubmit();
  const width = app.width - 34;
  // Four tiles and the three gaps between them fill a row: at an app width of 390, width is 356
  // and a tile (356 - 30) / 4 = 81.5. The eight statuses so wrap into two rows.
  const tileSize = (width - 3 * GAP) / 4;
  // Undefined for a missing or unlisted status, such as 0: the head then shows the title alone,
  // and no tile is checked.
  const current = STATUSES.find(({ status }) => status === currentStatus);
  const CurrentIcon = current && AppIcon[current.icon];
  const title = `${name} - 签到状态`;
  return (
    <Layer open label={title} onClose={onClose}>
      <View style={[styles.box, { width }]}>
        <View style={styles.head}>
          <Title title={title} numberOfLines={1} style={styles.name} />
          {current && CurrentIcon && (
            <View style={styles.present}>
              <CurrentIcon size={sizes.BigIcon} color={colors.BLUE} />
              <MainTitle title={getCheckInStatus(current.status).text} style={styles.now} />
            </View>
          )}
        </View>
        <View style={styles.tiles}>
          {STATUSES.map(({ status, icon }) => {
            const Icon = AppIcon[icon];
            const isNow = status === currentStatus;
            const color = isNow ? colors.WHITE : colors.LIGHTBLACK;
            return (
              <CustomPressable
                key={status}
                role="radio"
                aria-checked={isNow}
                style={[styles.tile, { width: tileSize, height: tileSize }, isNow && styles.chosen]}
                onPress={() => (isNow ? onClose() : submit(() => onChoose(status)))}
              >
                <Icon size={28} color={color} />
                <Title title={getCheckInStatus(status).text} style={{ color }} />
              </CustomPressable>
            );
          })}
        </View>
      </View>
    </Layer>
  );
}

const card = { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE };
const styles = StyleSheet.create({
  box: { gap: GAP },
  head: { ...baseStyles.column_hc_vc, ...card, height: 80, gap: 4, paddingHorizontal: 12 },
  name: { color: colors.MIDDLEBLACK },
  present: { ...baseStyles.row_vc, gap: 6 },
  now: { color: colors.BLUE },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  tile: { ...baseStyles.column_hc_vc, ...card, gap: 6 },
  chosen: { backgroundColor: colors.BLUE },
});
