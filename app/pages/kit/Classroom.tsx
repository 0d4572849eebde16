/*
 * Lays out samples of the classroom controls, mostly on the dark background they are drawn for.
 * Two pieces of local state make some of them respond: one holds the stars of the first person
 * card, the other flips a round button. Other presses show a toast or do nothing, and no request
 * is sent.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  ClassButton,
  CustomImage,
  DarkCard,
  Desc,
  EmptyListView,
  PersonCard,
  RoundButton,
  TextDivider,
} from '#/components';
import { toast_info } from '#/feedback/toast';
import { Section, Wrap } from './Section';

/**
 * The paths are written out in full because the bundler resolves require when it builds and cannot
 * follow a computed path. The results are also the React keys of the pictures, so a picture must
 * not be listed twice.
 */
const pictures = [
  require('#/assets/img/classroom/pick_random.svg'),
  require('#/assets/img/classroom/pick_appoint.svg'),
  require('#/assets/img/classroom/pick_flower.svg'),
  require('#/assets/img/classroom/pick_draw.svg'),
  require('#/assets/img/classroom/rush_time.svg'),
  require('#/assets/img/classroom/picked.svg'),
  require('#/assets/img/classroom/nobody_picked.svg'),
  require('#/assets/img/classroom/raise_hand.svg'),
  require('#/assets/img/classroom/sign_remind.svg'),
];
/**
 * The line break puts the class and the number on separate lines of the card's text.
 */
const about = '数学2601班\n2026010102';

export function Classroom() {
  // Chooses both the caption and the icon of the first round button: false gives 展开 with add, true
  // gives 收起 with minus.
  const [open, setOpen] = useState(false);
  // Null stands for no rating yet. A picked number goes through setStars and comes back as the
  // stars prop, while the second card has a fixed 4 and no way to pick.
  const [stars, setStars] = useState<number | null>(null);
  return (
    <>
      <Section title="人 PersonCard · DarkCard · TextDivider" style={styles.dark}>
        <PersonCard
          name="林小红"
          text={about}
          place="No.1"
          stars={stars}
          pickStar={setStars}
          onPress={() => toast_info('林小红')}
        />
        <PersonCard name="陈小明" text={about} stars={4} chosen />
        <PersonCard
          name="赵一鸣"
          text={about}
          mark={<AppIcon.class_raise_hand size={24} color={colors.MIDDLEGREEN} />}
        />
        <DarkCard place="No.2" chosen>
          <Desc text="第三组" style={styles.group} />
        </DarkCard>
        <TextDivider text="抢答中..." />
        <TextDivider
          text="恭喜你，抢答成功"
          textStyle={{ fontSize: 26, fontWeight: 'bold', color: colors.MIDDLEGREEN }}
          icon={<AppIcon.complete size={26} color={colors.MIDDLEGREEN} />}
          color={colors.MIDDLEGREEN}
        />
        <EmptyListView color={colors.LimitGRAY} />
      </Section>
      <Section title="按钮 ClassButton" style={styles.dark}>
        <ClassButton text="开始抢答" />
        <ClassButton text="结束抢答" type={BUTTON_TYPE.WARNING} />
        <ClassButton text="返回" ghost />
      </Section>
      <Section title="圆按钮 RoundButton" style={styles.round}>
        <RoundButton text={open ? '收起' : '展开'} icon={open ? 'minus' : 'add'} onPress={() => setOpen(!open)} />
        <RoundButton text="结束签到" onPress={() => toast_info('结束签到')} />
      </Section>
      <Section title="图片 classroom" style={styles.dark}>
        <Wrap>
          {pictures.map((picture) => (
            <CustomImage key={picture} source={picture} style={styles.picture} />
          ))}
        </Wrap>
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  dark: { backgroundColor: colors.DARK },
  round: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-around' },
  group: { padding: 12, color: colors.WHITE },
  picture: { width: 100, height: 80 },
});
