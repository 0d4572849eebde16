/*
 * Draws the figures of one course: rows for the settings, then cards for homework, exams, forum
 * and study time. The values come from a single `figures` object handed down as a prop, and
 * nothing is loaded or stored here. Several parts put their values into an array and use the index
 * to find the matching text, so the order of those arrays has to agree with the numbered entries
 * of the translations. A value that is undefined is shown as 0, or as not set.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, MainTitle, Rows, SectionCard, SettingItem, Title } from '#/components';
import type { SiteGeneralData } from '#/domain/supervision';
import { t } from '#/i18n/t';

const page = 'home:renderContent.SupervisionSpace.sub_page.courseSupervisionBuild';
/**
 * `as const` keeps the literal type of the key. Without it the template would widen to string, and
 * the keys built from it below would lose their exact type too.
 */
const settings = `${page}.renderCourseDetail` as const;
const statics = `${page}.renderStaticsDetail.SupervisionStaticsGrid` as const;
const survey = `${statics}.renderSurveyItem` as const;
const forum = `${statics}.renderDiscussItem` as const;
const learning = `${statics}.renderLearnItem` as const;

type FiguresProps = { figures: SiteGeneralData };

/** Whether the settings that every course needs are filled in. */
export function CourseSettings({ figures }: FiguresProps) {
  const { isSetOutline, isSetTeachingPlan, isSetTeacherIntro, isSetCheckWay } = figures;
  // The position selects the title: isSetOutline takes items.0 and isSetCheckWay takes items.3.
  // Reordering this array without the translations would put a state beside the wrong setting.
  const rows = [isSetOutline, isSetTeachingPlan, isSetTeacherIntro, isSetCheckWay];
  return (
    <Rows>
      {rows.map((isSet = false, index) => {
        // The default turns an undefined flag into false, so a missing value shows the red cross
        // and the text under status.false, while true shows the green mark and status.true.
        const Icon = isSet ? AppIcon.agree : AppIcon.close;
        // Also serves as the React key, so the titles have to differ from each other in every
        // language.
        const title = t(`${settings}.items.${index}`);
        return (
          <SettingItem
            key={title}
            title={title}
            arrow={false}
            extra={
              <View style={styles.state}>
                <Title title={t(`${settings}.status.${isSet}`)} />
                <Icon size={sizes.MiddleIcon} color={isSet ? colors.GREEN : colors.RED} />
              </View>
            }
          />
        );
      })}
    </Rows>
  );
}

/** Statistics on the tasks, forum and study time of a course. */
export const CourseFigures = ({ figures }: FiguresProps) => (
  <>
    <MainTitle title={t(`${statics}.renderHeader.title`)} style={styles.heading} />
    <TaskFigures
      kind={0}
      total={figures.homeworkTotal}
      submitted={figures.homeworkSubmitTotal}
      marked={figures.homeworkMarkTotal}
    />
    <TaskFigures
      kind={1}
      total={figures.examTotal}
      submitted={figures.examSubmitTotal}
      marked={figures.examMarkTotal}
    />
    <Forum figures={figures} />
    <Learning figures={figures} />
  </>
);

/**
 * `kind` is the index of the translated texts: 0 is used for homework and 1 for exams.
 */
type TaskFiguresProps = { kind: 0 | 1; total?: number; submitted?: number; marked?: number };

/**
 * `submitted` and `marked` may be passed on undefined because Figure replaces them with 0. The
 * total is drawn here directly, so it needs its own default.
 */
const TaskFigures = ({ kind, total = 0, submitted, marked }: TaskFiguresProps) => (
  <SectionCard title={t(`${survey}.items.${kind}.title`)}>
    <View style={styles.columns}>
      <View style={styles.column}>
        <Text style={styles.total}>{total}</Text>
        <Desc text={t(`${survey}.items.${kind}.desc`)} />
      </View>
      <Figure icon="complete" color={colors.BLUE} count={submitted} text={t(`${survey}.text1`)} />
      <Figure icon="disk_edit" color={colors.PURPLE} count={marked} text={t(`${survey}.text2`)} />
    </View>
  </SectionCard>
);

/**
 * Matched by index with the counts in Forum and with the forum texts. The icon name is the React
 * key there, so an icon may not occur twice.
 */
const forumIcons: { icon: IconName; color: string }[] = [
  { icon: 'discuss_board', color: colors.BLUE },
  { icon: 'discuss_file', color: colors.ORANGE },
  { icon: 'message', color: colors.LIGHTGREEN },
  { icon: 'collect', color: colors.PINK },
];

function Forum({ figures }: FiguresProps) {
  const { forumThemeCount, forumPostCount, forumReplayCount, forumLikeCount } = figures;
  // Same order as `forumIcons`: the theme count goes with the first icon and the like count with
  // the last. A fifth count would not appear without a fifth icon, because the icons are what is
  // mapped.
  const counts = [forumThemeCount, forumPostCount, forumReplayCount, forumLikeCount];
  return (
    <SectionCard title={t(`${forum}.text`)}>
      <View style={styles.columns}>
        {forumIcons.map((look, index) => (
          <Figure key={look.icon} {...look} count={counts[index]} text={t(`${forum}.items.${index}`)} />
        ))}
      </View>
    </SectionCard>
  );
}

function Learning({ figures }: FiguresProps) {
  const { learningDurationTotal, learningDurationAverageCount } = figures;
  const { learningDurationWebTotal, learningDurationMobileTotal } = figures;
  // The order follows items.0 to items.3 of the learning texts: total, average, web, mobile.
  const hours = [
    learningDurationTotal,
    learningDurationAverageCount,
    learningDurationWebTotal,
    learningDurationMobileTotal,
  ];
  return (
    <SectionCard title={t(`${learning}.text1`)}>
      {hours.map((count = 0, index) => {
        // Doubles as the React key, as in the settings rows.
        const title = t(`${learning}.items.${index}`);
        return (
          <View key={title} style={baseStyles.row_hsb_vc}>
            <Title title={title} />
            <Text style={styles.hours}>
              <Text style={styles.count}>{count}</Text>
              {t(`${learning}.text2`)}
            </Text>
          </View>
        );
      })}
    </SectionCard>
  );
}

type FigureProps = { icon: IconName; color: string; count?: number; text: string };

/**
 * One column with an icon on a coloured square, a number and a caption. `column` has flex 1, so
 * the figures in a row share its width equally, whether there are three or four.
 */
function Figure({ icon, color, count = 0, text }: FigureProps) {
  const Icon = AppIcon[icon];
  return (
    <View style={styles.column}>
      <View style={[styles.picture, { backgroundColor: color }]}>
        <Icon size={sizes.BigIcon} color={colors.WHITE} />
      </View>
      <Title title={count} style={styles.count} />
      <Desc text={text} />
    </View>
  );
}

const styles = StyleSheet.create({
  state: { ...baseStyles.row_vc, gap: 8 },
  heading: { marginTop: 4 },
  columns: { ...baseStyles.row_vc },
  column: { ...baseStyles.column_hc, flex: 1, gap: 4 },
  total: { fontSize: 28, lineHeight: 40, fontWeight: 'bold', color: colors.BLACK },
  picture: { ...baseStyles.row_hc_vc, width: 40, height: 40, borderRadius: sizes.SmallRadius },
  count: { color: colors.BLUE },
  hours: { fontSize: sizes.TitleFont, color: colors.LIGHTBLACK },
});
