import { Service } from '@angular/core';

/*
 * Myanmar text exists in two encodings that use the same code points with other meanings and another order within a
 * syllable: Unicode, in which everything is stored and sent, and the older Zawgyi. Either turns into the other by a chain
 * of replacements, each of which works on the result of the one before.
 */
type Rule = readonly [pattern: RegExp, replacement: string];

const zawgyiToUnicode: Rule[] = [
  [/\u106a/g, ' \u1009'],
  [/\u1025(?=[\u1039\u102c])/g, '\u1009'],
  [/\u1025\u102e/g, '\u1026'],
  [/\u106b/g, '\u100a'],
  [/\u1090/g, '\u101b'],
  [/\u108f/g, '\u1014'],
  [/[\u103d\u1087]/g, '\u103e'],
  [/\u103c/g, '\u103d'],
  [/[\u103b\u107e\u107f\u1080\u1081\u1082\u1083\u1084]/g, '\u103c'],
  [/[\u103a\u107d]/g, '\u103b'],
  [/\u103e\u103b/g, '\u103b\u103e'],
  [/\u108a/g, '\u103d\u103e'],
  [/(\u1031)?(\u103c)?([\u1000-\u1021])\u1064/g, '\u1064$1$2$3'],
  [/(\u1031)?(\u103c)?([\u1000-\u1021])\u108b/g, '\u1064$1$2$3\u102d'],
  [/(\u1031)?(\u103c)?([\u1000-\u1021])\u108c/g, '\u1064$1$2$3\u102e'],
  [/(\u1031)?(\u103c)?([\u1000-\u1021])\u108d/g, '\u1064$1$2$3\u1036'],
  [/\u105a/g, '\u102b\u103a'],
  [/\u108e/g, '\u102d\u1036'],
  [/\u1033/g, '\u102f'],
  [/\u1034/g, '\u1030'],
  [/\u1088/g, '\u103e\u102f'],
  [/\u1089/g, '\u103e\u1030'],
  [/\u1039/g, '\u103a'],
  [/[\u1094\u1095]/g, '\u1037'],
  [
    /([\u1000-\u1021])([\u102c\u102d\u102e\u1032\u1036]{1,2})([\u1060-\u1063\u1065-\u1069\u1070-\u107c\u1085])/g,
    '$1$3$2',
  ],
  [/\u1064/g, '\u1004\u103a\u1039'],
  [/\u104e/g, '\u104e\u1004\u103a\u1038'],
  [/\u1086/g, '\u103f'],
  [/\u1060/g, '\u1039\u1000'],
  [/\u1061/g, '\u1039\u1001'],
  [/\u1062/g, '\u1039\u1002'],
  [/\u1063/g, '\u1039\u1003'],
  [/\u1065/g, '\u1039\u1005'],
  [/[\u1066\u1067]/g, '\u1039\u1006'],
  [/\u1068/g, '\u1039\u1007'],
  [/\u1069/g, '\u1039\u1008'],
  [/\u106c/g, '\u1039\u100b'],
  [/\u1070/g, '\u1039\u100f'],
  [/[\u1071\u1072]/g, '\u1039\u1010'],
  [/[\u1073\u1074]/g, '\u1039\u1011'],
  [/\u1075/g, '\u1039\u1012'],
  [/\u1076/g, '\u1039\u1013'],
  [/\u1077/g, '\u1039\u1014'],
  [/\u1078/g, '\u1039\u1015'],
  [/\u1079/g, '\u1039\u1016'],
  [/\u107a/g, '\u1039\u1017'],
  [/\u107b/g, '\u1039\u1018'],
  [/\u107c/g, '\u1039\u1019'],
  [/\u1085/g, '\u1039\u101c'],
  [/\u106d/g, '\u1039\u100c'],
  [/\u1091/g, '\u100f\u1039\u100d'],
  [/\u1092/g, '\u100b\u1039\u100c'],
  [/\u1097/g, '\u100b\u1039\u100b'],
  [/\u106f/g, '\u100e\u1039\u100d'],
  [/\u106e/g, '\u100d\u1039\u100d'],
  [/(\u103c)([\u1000-\u1021])(\u1039[\u1000-\u1021])?/g, '$2$3$1'],
  [/(\u103e)(\u103d)([\u103b\u103c])/g, '$3$2$1'],
  [/(\u103e)([\u103b\u103c])/g, '$2$1'],
  [/(\u103d)([\u103b\u103c])/g, '$2$1'],
  [/([\u1000-\u102a\u102c\u102e-\u103f\u104c-\u109f])\u1040/g, '$1\u101d'],
  [/\u1040(?=[\u1040\u1047]*[\u1000-\u102a\u102c\u102e-\u103f\u104c-\u109f])/g, '\u101d'],
  [/([\u1000-\u102a\u102c\u102e-\u103f\u104c-\u109f])\u1047/g, '$1\u101b'],
  [/\u1047(?=\u1047*[\u1000-\u102a\u102c\u102e-\u103f\u104c-\u109f])/g, '\u101b'],
  [
    /(\u1031)?([\u1000-\u1021])(\u1039[\u1000-\u1021])?([\u102d\u102e\u1032])?([\u1036\u1037\u1038]{0,2})([\u103b-\u103e]{0,3})([\u102f\u1030])?([\u1036\u1037\u1038]{0,2})([\u102d\u102e\u1032])?/g,
    '$2$3$6$1$4$9$7$5$8',
  ],
  [/(\u103a)(\u1037)/g, '$2$1'],
  [/(\u1036)(\u102f)/g, '$2$1'],
];

const unicodeToZawgyi: Rule[] = [
  [/\u104e\u1004\u103a\u1038/g, '\u104e'],
  [/\u102b\u103a/g, '\u105a'],
  [/\u102d\u1036/g, '\u108e'],
  [/\u103f/g, '\u1086'],
  [/(\u102f\u1036?)\u1037/g, '$1\u1094'],
  [/(\u1030\u1036?)\u1037/g, '$1\u1094'],
  [/(\u1014[\u103a\u1032]?)\u1037/g, '$1\u1094'],
  [/(\u103b[\u1032\u1036]?)\u1037/g, '$1\u1095'],
  [/(\u103d\u1032?)\u1037/g, '$1\u1095'],
  [/([\u103b\u103c\u103d][\u102d\u1036]?)\u102f/g, '$1\u1033'],
  [/((\u1039[\u1000-\u1021])[\u102d\u1036]?)\u102f/g, '$1\u1033'],
  [/([\u100a\u100c\u1020\u1025\u1029][\u102d\u1036]?)\u102f/g, '$1\u1033'],
  [/([\u103b\u103c]\u103d?\u103e?[\u102d\u1036]?)\u1030/g, '$1\u1034'],
  [/((\u1039[\u1000-\u1021])[\u102d\u1036]?)\u1030/g, '$1\u1034'],
  [/([\u100a\u100c\u1020\u1025\u1029][\u102d\u1036]?)\u1030/g, '$1\u1034'],
  [/(\u103c)\u103e/g, '$1\u1087'],
  [/\u1009(?=\u103a)/g, '\u1025'],
  [/\u1009(?=\u1039[\u1000-\u1021])/g, '\u1025'],
  [/([\u1000-\u1021\u1029])(\u1039[\u1000-\u1021])?([\u103b-\u103e\u1087]*)?\u1031/g, '\u1031$1$2$3'],
  [/([\u1000-\u1021\u1029])(\u1039[\u1000-\u1021])?(\u103c)/g, '$3$1$2'],
  [/\u1004\u103a\u1039/g, '\u1064'],
  [/(\u1064)(\u1031?)(\u103c?)([\u1000-\u1021])\u102d/g, '$2$3$4\u108b'],
  [/(\u1064)(\u1031)?(\u103c)?([ \u1000-\u1021])\u102e/g, '$2$3$4\u108c'],
  [/(\u1064)(\u1031)?(\u103c)?([ \u1000-\u1021])\u1036/g, '$2$3$4\u108d'],
  [/(\u1064)(\u1031)?(\u103c)?([ \u1000-\u1021])/g, '$2$3$4\u1064'],
  [/\u100a(?=[\u1039\u102f\u1030])/g, '\u106b'],
  [/\u101b(?=[\u102f\u1030])/g, '\u1090'],
  [/\u1014(?=[\u1039\u103d\u103e\u102f\u1030])/g, '\u108f'],
  [/\u1039\u1000/g, '\u1060'],
  [/\u1039\u1001/g, '\u1061'],
  [/\u1039\u1002/g, '\u1062'],
  [/\u1039\u1003/g, '\u1063'],
  [/\u1039\u1005/g, '\u1065'],
  [/\u1039\u1006/g, '\u1066'],
  [/([\u1001\u1002\u1004\u1005\u1007\u1012\u1013\u108f\u1015-\u1017\u1019\u101d])\u1066/g, '$1\u1067'],
  [/\u1039\u1007/g, '\u1068'],
  [/\u1039\u1008/g, '\u1069'],
  [/\u1039\u100f/g, '\u1070'],
  [/\u1039\u1010/g, '\u1071'],
  [/([\u1001\u1002\u1004\u1005\u1007\u1012\u1013\u108f\u1015-\u1017\u1019\u101d])\u1071/g, '$1\u1072'],
  [/\u1039\u1011/g, '\u1073'],
  [/([\u1001\u1002\u1004\u1005\u1007\u1012\u1013\u108f\u1015-\u1017\u1019\u101d])\u1073/g, '$1\u1074'],
  [/\u1039\u1012/g, '\u1075'],
  [/\u1039\u1013/g, '\u1076'],
  [/\u1039\u1014/g, '\u1077'],
  [/\u1039\u1015/g, '\u1078'],
  [/\u1039\u1016/g, '\u1079'],
  [/\u1039\u1017/g, '\u107a'],
  [/\u1039\u1018/g, '\u107b'],
  [/\u1039\u1019/g, '\u107c'],
  [/\u1039\u101c/g, '\u1085'],
  [/\u100f\u1039\u100d/g, '\u1091'],
  [/\u100b\u1039\u100c/g, '\u1092'],
  [/\u1039\u100c/g, '\u106d'],
  [/\u100b\u1039\u100b/g, '\u1097'],
  [/\u1039\u100b/g, '\u106c'],
  [/\u100e\u1039\u100d/g, '\u106f'],
  [/\u100d\u1039\u100d/g, '\u106e'],
  [/\u1009(?=\u103a)/g, '\u1025'],
  [/\u1025(?=[\u1039\u102f\u1030])/g, '\u106a'],
  [/\u103a/g, '\u1039'],
  [/\u103b\u103d\u103e/g, '\u107d\u108a'],
  [/\u103d\u103e/g, '\u108a'],
  [/\u103e\u102f/g, '\u1088'],
  [/\u103e\u1030/g, '\u1089'],
  [/\u103b/g, '\u103a'],
  [/\u103c/g, '\u103b'],
  [/\u103d/g, '\u103c'],
  [/\u103e/g, '\u103d'],
  [/\u103a(?=[\u103c\u103d\u108a])/g, '\u107d'],
  [/(\u100a[\u102d\u102e\u1036\u108b\u108c\u108d\u108e]?)\u103d/g, '$1\u1087'],
  [/\u103b(?=[\u1000\u1003\u1006\u100f\u1010\u1011\u1018\u101a\u101c\u101e\u101f\u1021])/g, '\u107e'],
  [/\u107e([\u1000-\u1021\u108f])(?=[\u102d\u102e\u1036\u108b\u108c\u108d\u108e])/g, '\u1080$1'],
  [/\u107e([\u1000-\u1021\u108f])(?=[\u103c\u108a])/g, '\u1082$1'],
  [/\u103b([\u1000-\u1021\u108f])(?=[ \u102d\u102e\u1036\u108b\u108c\u108d\u108e])/g, '\u107f$1'],
  [/\u103b([\u1000-\u1021\u108f])(?=[\u103c\u108a])/g, '\u1081$1'],
  [/(\u1014[\u103a\u1032]?)\u1037/g, '$1\u1094'],
  [/(\u1033\u1036?)\u1094/g, '$1\u1095'],
  [/(\u1034\u1036?)\u1094/g, '$1\u1095'],
  [/([\u103c\u103d\u108a]\u1032?)\u1037/g, '$1\u1095'],
];

function convert(text: string, rules: readonly Rule[]): string {
  return rules.reduce((result, [pattern, replacement]) => result.replace(pattern, replacement), text);
}

/** Turns Myanmar text from one encoding into the other; other text comes back as it is. */
@Service()
export class ChangefontProvider {
  ZgtoUni(text: string): string {
    return convert(text, zawgyiToUnicode);
  }

  UnitoZg(text: string): string {
    return convert(text, unicodeToZawgyi);
  }

  isMyanmar(text: string): boolean {
    return /[\u1000-\u1021]/.test(text);
  }

  /**
   * True for text that holds a sequence which only Zawgyi has: a sign that begins a word where Unicode has it behind the
   * letter, or a stacking sign without a letter to stack.
   */
  isZawgyi(text: string): boolean {
    return /(?<![\u1000-\u103f\u1050-\u109f])[\u1031\u103b\u107e-\u1084][\u1000-\u1021\u1040]|\u1039(?![\u1000-\u1021])|\u1031\u1005\u103a/.test(
      text,
    );
  }

  /** A recorded description as people read it: in Unicode, however it was typed, and on the lines that it was typed in. */
  readable(description = ''): string {
    const text = description.replaceAll('<br>', '\n').trimStart();
    return this.isZawgyi(text) ? this.ZgtoUni(text) : text;
  }
}

/**
 * Repairs a sign that a keyboard has doubled behind the first character: the vowel sign E, or else the medial YA. One
 * pair at a time, since a text is repaired while it is typed.
 */
export function repairDoubledSign(text: string): string {
  const repaired = text.replace(/([^])\u1031\u1031/, '$1\u1031');
  return repaired === text ? text.replace(/([^])\u103b\u103b/, '$1\u103b') : repaired;
}

/** Repairs all of them, in a text that has been written. */
export function repairDoubledSigns(text: string): string {
  const repaired = repairDoubledSign(text);
  return repaired === text ? text : repairDoubledSigns(repaired);
}
