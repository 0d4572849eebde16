import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomImage, Desc, MainTitle, Popover, StarRatingView, TextDivider, useAppSize } from '#/components';
import { getFancyComments } from '#/domain/classroomComments';

type GradeCardProps = {
  /** of a person or group */
  picture: number | { uri: string };
  name?: string;
  /** class and student number, or the members of the group */
  lines?: (string | undefined)[];
  /** null if not rated yet; left out if there is nothing to rate */
  stars?: number | null;
  /** only for users who may rate */
  pickStar?: (stars: number) => unknown;
};

/** Height of a page's large picture, which leaves room for the content below. */
export const usePictureHeight = () => (useAppSize().isLow ? 184 : 264);

/** The framed picture of a person or group. */
function Portrait({ picture }: Pick<GradeCardProps, 'picture'>) {
  const height = usePictureHeight();
  const size = height - 24;
  return (
    <View style={[styles.frame, { height }]}>
      <CustomImage source={require('#/assets/img/classroom/picked.svg')} style={StyleSheet.absoluteFill} />
      <CustomImage
        source={picture}
        defaultSource={require('#/assets/img/user/default.svg')}
        resizeMode="cover"
        style={[styles.picture, { width: size, height: size }]}
      />
    </View>
  );
}

/** A person or group that the whole class looks at, on a dark page. */
export const GradeCard = ({ picture, name = '', lines = [], stars, pickStar }: GradeCardProps) => (
  <View style={styles.card}>
    <Portrait picture={picture} />
    <Popover text={name}>
      <MainTitle title={name} numberOfLines={1} style={styles.name} />
    </Popover>
    {lines.map(
      (line) =>
        line?.trim() && (
          <Popover key={line} text={line}>
            <Desc text={line} numberOfLines={1} style={styles.line} />
          </Popover>
        ),
    )}
    {stars !== undefined && (
      <View style={styles.rating}>
        <TextDivider text="表现评星" />
        <StarRatingView
          stars={stars ?? 0}
          starSize={30}
          starSpacing={5}
          canPick={pickStar !== undefined}
          pickStar={pickStar}
          style={styles.stars}
        />
      </View>
    )}
  </View>
);

type RatingCommentProps = {
  star?: number;
  /** 1 to 5: selects the same comment for everybody; random if left out */
  random?: number | string;
};

/** The comment below a rating, for students. */
export function RatingComment({ star, random }: RatingCommentProps) {
  const [randomIndex] = useState(() => Math.floor(Math.random() * 5));
  return (
    <View style={styles.comment}>
      <Text style={styles.words}>
        {getFancyComments(star, random === undefined ? randomIndex : Number(random) - 1)}
      </Text>
      <Text style={styles.words}>
        *当前评星 <Text style={styles.count}>{star ?? '未评'}</Text> 星
      </Text>
    </View>
  );
}

/** The note below the stars, for the teacher who gives them. */
export const RatingNote = ({ star }: { star?: number }) => (
  <View style={styles.note}>
    <Text style={styles.words}>
      *当前评星<Text style={styles.count}>{star === undefined ? '未评星' : `${star}星`}</Text>
    </Text>
    <Desc text="可以在web端【课堂工具】-【课堂表现管理】中修改评星" style={styles.elsewhere} />
  </View>
);

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: 4 },
  frame: { ...baseStyles.row_hc_vc, width: 340, maxWidth: '100%' },
  picture: { borderRadius: 120, backgroundColor: colors.GRAY },
  name: { fontSize: 36, lineHeight: 48, color: colors.WHITE },
  line: { fontSize: sizes.MainTitleFont, lineHeight: 24, color: colors.LimitGRAY },
  rating: { alignSelf: 'stretch', marginTop: 12, gap: 16 },
  stars: { alignSelf: 'center' },
  comment: { alignItems: 'center', gap: 12 },
  words: { fontSize: sizes.MainTitleFont, lineHeight: 24, textAlign: 'center', color: colors.WHITE },
  count: { fontWeight: 'bold', color: colors.RED },
  note: { alignItems: 'center', gap: 4, marginBottom: 24 },
  elsewhere: { textAlign: 'center', color: colors.LimitGRAY },
});
