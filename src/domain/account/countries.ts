export interface Country {
  /** ISO code, such as "CN". */
  isoCode: string
  name: string
  englishName: string
  /** Without the plus sign. */
  callingCode: string
  /** Pinyin initials of the Chinese name, such as "zgxg" for 中国香港. */
  pinyin: string
}

const parseTable = (table: string): Country[] =>
  table
    .trim()
    .split('\n')
    .map((line) => {
      const [isoCode, name, englishName, callingCode, pinyin] = line.split('|')
      return { isoCode, name, englishName, callingCode, pinyin }
    })

const popularCountries = parseTable(`
CN|中国大陆|China|86|zg
CN|中国香港|Hongkong|852|zgxg
CN|中国澳门|Macao|853|zgam
CN|中国台湾|Taiwan|886|zgtw
`)

export const countries = parseTable(`
AD|安道尔|Andorra|376|ade
AT|奥地利|Austria|43|adl
AU|澳大利亚|Australia|61|adly
AL|阿尔巴尼亚|Albania|355|aebny
DZ|阿尔及利亚|Algeria|213|aejly
IE|爱尔兰|Ireland|353|ael
AF|阿富汗|Afghanistan|93|afh
AO|安哥拉|Angola|244|agl
AI|安圭拉|Anguilla|1|agl
AR|阿根廷|Argentina|54|agt
EG|埃及|Egypt|20|aj
AW|阿鲁巴|Aruba|297|alb
AE|阿拉伯联合酋长国|United Arab Emirates|971|alblhqzg
AX|奥兰群岛|Åland Islands|358|alqd
OM|阿曼|Oman|968|am
AZ|阿塞拜疆|Azerbaijan|994|asbj
ET|埃塞俄比亚|Ethiopia|251|aseby
EE|爱沙尼亚|Estonia|372|asny
AC|阿森松岛|Ascension Island|247|assd
AG|安提瓜和巴布达|Antigua & Barbuda|1|atghbbd
BB|巴巴多斯|Barbados|1|bbds
PG|巴布亚新几内亚|Papua New Guinea|675|bbyxjny
BW|博茨瓦纳|Botswana|267|bcwn
BT|不丹|Bhutan|975|bd
IS|冰岛|Iceland|354|bd
PR|波多黎各|Puerto Rico|1|bdlg
BY|白俄罗斯|Belarus|375|bels
BS|巴哈马|Bahamas|1|bhm
BG|保加利亚|Bulgaria|359|bjly
BF|布基纳法索|Burkina Faso|226|bjnfs
PK|巴基斯坦|Pakistan|92|bjst
BH|巴林|Bahrain|973|bl
PL|波兰|Poland|48|bl
PE|秘鲁|Peru|51|bl
BI|布隆迪|Burundi|257|bld
PY|巴拉圭|Paraguay|595|blg
BE|比利时|Belgium|32|bls
PS|巴勒斯坦|Palestine|970|blst
BO|玻利维亚|Bolivia|591|blwy
BZ|伯利兹|Belize|501|blz
BM|百慕大|Bermuda|1|bmd
MP|北马里亚纳群岛|Northern Mariana Islands|1|bmlynqd
MK|北马其顿|North Macedonia|389|bmqd
BJ|贝宁|Benin|229|bn
PA|巴拿马|Panama|507|bnm
BA|波斯尼亚和黑塞哥维那|Bosnia & Herzegovina|387|bsnyhhsgwn
BR|巴西|Brazil|55|bx
GQ|赤道几内亚|Equatorial Guinea|240|cdjny
KP|朝鲜|North Korea|850|cx
TL|东帝汶|Timor-Leste|670|ddw
TG|多哥|Togo|228|dg
DE|德国|Germany|49|dg
DK|丹麦|Denmark|45|dm
DO|多米尼加共和国|Dominican Republic|1|dmnjghg
DM|多米尼克|Dominica|1|dmnk
EC|厄瓜多尔|Ecuador|593|egde
RU|俄罗斯|Russia|7|els
ER|厄立特里亚|Eritrea|291|eltly
VA|梵蒂冈|Vatican City|39|fdg
CV|佛得角|Cape Verde|238|fdj
FR|法国|France|33|fg
FJ|斐济|Fiji|679|fj
FK|福克兰群岛|Falkland Islands|500|fklqd
FI|芬兰|Finland|358|fl
PH|菲律宾|Philippines|63|flb
FO|法罗群岛|Faroe Islands|298|flqd
PF|法属波利尼西亚|French Polynesia|689|fsblnxy
GF|法属圭亚那|French Guiana|594|fsgyn
MF|法属圣马丁|St. Martin|590|fssmd
CU|古巴|Cuba|53|gb
GM|冈比亚|Gambia|220|gby
GU|关岛|Guam|1|gd
GP|瓜德罗普|Guadeloupe|590|gdlp
CG|刚果（布）|Congo - Brazzaville|242|ggb
CD|刚果（金）|Congo - Kinshasa|243|ggj
CO|哥伦比亚|Colombia|57|glby
GE|格鲁吉亚|Georgia|995|gljy
GL|格陵兰|Greenland|299|gll
GD|格林纳达|Grenada|1|glnd
CR|哥斯达黎加|Costa Rica|506|gsdlj
GG|根西岛|Guernsey|44|gxd
GY|圭亚那|Guyana|592|gyn
HT|海地|Haiti|509|hd
HN|洪都拉斯|Honduras|504|hdls
KR|韩国|South Korea|82|hg
NL|荷兰|Netherlands|31|hl
ME|黑山|Montenegro|382|hs
BQ|荷属加勒比区|Caribbean Netherlands|599|hsjlbq
KZ|哈萨克斯坦|Kazakhstan|7|hskst
SX|荷属圣马丁|Sint Maarten|1|hssmd
ZW|津巴布韦|Zimbabwe|263|jbbw
DJ|吉布提|Djibouti|253|jbt
KG|吉尔吉斯斯坦|Kyrgyzstan|996|jejsst
CZ|捷克|Czechia|420|jk
KI|基里巴斯|Kiribati|686|jlbs
GH|加纳|Ghana|233|jn
CA|加拿大|Canada|1|jnd
GN|几内亚|Guinea|224|jny
GW|几内亚比绍|Guinea-Bissau|245|jnybs
GA|加蓬|Gabon|241|jp
KH|柬埔寨|Cambodia|855|jpz
CK|库克群岛|Cook Islands|682|kkqd
CC|科科斯（基林）群岛|Cocos (Keeling) Islands|61|kksjlqd
HR|克罗地亚|Croatia|385|kldy
CW|库拉索|Curaçao|599|kls
CM|喀麦隆|Cameroon|237|kml
KM|科摩罗|Comoros|269|kml
KY|开曼群岛|Cayman Islands|1|kmqd
KE|肯尼亚|Kenya|254|kny
XK|科索沃|Kosovo|383|ksw
CI|科特迪瓦|Côte d'Ivoire|225|ktdw
QA|卡塔尔|Qatar|974|kte
KW|科威特|Kuwait|965|kwt
LR|利比里亚|Liberia|231|lbly
LB|黎巴嫩|Lebanon|961|lbn
LY|利比亚|Libya|218|lby
RO|罗马尼亚|Romania|40|lmny
RE|留尼汪|Réunion|262|lnw
LU|卢森堡|Luxembourg|352|lsb
LS|莱索托|Lesotho|266|lst
LT|立陶宛|Lithuania|370|ltw
LV|拉脱维亚|Latvia|371|ltwy
LA|老挝|Laos|856|lw
RW|卢旺达|Rwanda|250|lwd
LI|列支敦士登|Liechtenstein|423|lzdsd
MM|缅甸|Myanmar|95|md
MG|马达加斯加|Madagascar|261|mdjsj
IM|马恩岛|Isle of Man|44|med
MV|马尔代夫|Maldives|960|medf
MD|摩尔多瓦|Moldova|373|medw
MT|马耳他|Malta|356|met
US|美国|United States|1|mg
MN|蒙古|Mongolia|976|mg
BD|孟加拉国|Bangladesh|880|mjlg
FM|密克罗尼西亚|Micronesia|691|mklnxy
ML|马里|Mali|223|ml
MA|摩洛哥|Morocco|212|mlg
MU|毛里求斯|Mauritius|230|mlqs
MR|毛里塔尼亚|Mauritania|222|mltny
MW|马拉维|Malawi|265|mlw
MY|马来西亚|Malaysia|60|mlxy
MC|摩纳哥|Monaco|377|mng
MZ|莫桑比克|Mozambique|258|msbk
MH|马绍尔群岛|Marshall Islands|692|mseqd
AS|美属萨摩亚|American Samoa|1|mssmy
VI|美属维尔京群岛|U.S. Virgin Islands|1|mswejqd
MQ|马提尼克|Martinique|596|mtnk
MS|蒙特塞拉特|Montserrat|1|mtslt
MX|墨西哥|Mexico|52|mxg
YT|马约特|Mayotte|262|myt
NU|纽埃|Niue|683|na
NP|尼泊尔|Nepal|977|nbe
ZA|南非|South Africa|27|nf
NF|诺福克岛|Norfolk Island|672|nfkd
NI|尼加拉瓜|Nicaragua|505|njlg
NR|瑙鲁|Nauru|674|nl
NA|纳米比亚|Namibia|264|nmby
NE|尼日尔|Niger|227|nre
NG|尼日利亚|Nigeria|234|nrly
SS|南苏丹|South Sudan|211|nsd
NO|挪威|Norway|47|nw
PW|帕劳|Palau|680|pl
PT|葡萄牙|Portugal|351|pty
JP|日本|Japan|81|rb
SE|瑞典|Sweden|46|rd
CH|瑞士|Switzerland|41|rs
BL|圣巴泰勒米|St. Barthélemy|590|sbtlm
SD|苏丹|Sudan|249|sd
CX|圣诞岛|Christmas Island|61|sdd
ST|圣多美和普林西比|São Tomé & Príncipe|239|sdmhplxb
SV|萨尔瓦多|El Salvador|503|sewd
RS|塞尔维亚|Serbia|381|sewy
SH|圣赫勒拿|St. Helena|290|shln
KN|圣基茨和尼维斯|St. Kitts & Nevis|1|sjchnws
SK|斯洛伐克|Slovakia|421|slfk
SL|塞拉利昂|Sierra Leone|232|slla
LK|斯里兰卡|Sri Lanka|94|sllk
SB|所罗门群岛|Solomon Islands|677|slmqd
SR|苏里南|Suriname|597|sln
SI|斯洛文尼亚|Slovenia|386|slwny
LC|圣卢西亚|St. Lucia|1|slxy
SO|索马里|Somalia|252|sml
SM|圣马力诺|San Marino|378|smln
WS|萨摩亚|Samoa|685|smy
SN|塞内加尔|Senegal|221|snje
PM|圣皮埃尔和密克隆群岛|St. Pierre & Miquelon|508|spaehmklqd
CY|塞浦路斯|Cyprus|357|spls
SC|塞舌尔|Seychelles|248|sse
SA|沙特阿拉伯|Saudi Arabia|966|stalb
SJ|斯瓦尔巴和扬马延|Svalbard & Jan Mayen|47|swebhymy
SZ|斯威士兰|Eswatini|268|swsl
VC|圣文森特和格林纳丁斯|St. Vincent & Grenadines|1|swsthglnds
TR|土耳其|Türkiye|90|teq
TH|泰国|Thailand|66|tg
TO|汤加|Tonga|676|tj
TJ|塔吉克斯坦|Tajikistan|992|tjkst
TK|托克劳|Tokelau|690|tkl
TM|土库曼斯坦|Turkmenistan|993|tkmst
TC|特克斯和凯科斯群岛|Turks & Caicos Islands|1|tkshkksqd
TT|特立尼达和多巴哥|Trinidad & Tobago|1|tlndhdbg
TA|特里斯坦-达库尼亚群岛|Tristan da Cunha|290|tlstdknyqd
TN|突尼斯|Tunisia|216|tns
TZ|坦桑尼亚|Tanzania|255|tsny
TV|图瓦卢|Tuvalu|688|twl
GT|危地马拉|Guatemala|502|wdml
UG|乌干达|Uganda|256|wgd
UA|乌克兰|Ukraine|380|wkl
BN|文莱|Brunei|673|wl
UY|乌拉圭|Uruguay|598|wlg
WF|瓦利斯和富图纳|Wallis & Futuna|681|wlshftn
VU|瓦努阿图|Vanuatu|678|wnat
VE|委内瑞拉|Venezuela|58|wnrl
UZ|乌兹别克斯坦|Uzbekistan|998|wzbkst
ES|西班牙|Spain|34|xby
SG|新加坡|Singapore|65|xjp
NC|新喀里多尼亚|New Caledonia|687|xkldny
GR|希腊|Greece|30|xl
SY|叙利亚|Syria|963|xly
EH|西撒哈拉|Western Sahara|212|xshl
NZ|新西兰|New Zealand|64|xxl
HU|匈牙利|Hungary|36|xyl
IN|印度|India|91|yd
JO|约旦|Jordan|962|yd
IT|意大利|Italy|39|ydl
ID|印度尼西亚|Indonesia|62|ydnxy
GB|英国|United Kingdom|44|yg
IR|伊朗|Iran|98|yl
IQ|伊拉克|Iraq|964|ylk
YE|也门|Yemen|967|ym
JM|牙买加|Jamaica|1|ymj
AM|亚美尼亚|Armenia|374|ymny
VN|越南|Vietnam|84|yn
IL|以色列|Israel|972|ysl
VG|英属维尔京群岛|British Virgin Islands|1|yswejqd
IO|英属印度洋领地|British Indian Ocean Territory|246|ysydyld
GI|直布罗陀|Gibraltar|350|zblt
ZM|赞比亚|Zambia|260|zby
TD|乍得|Chad|235|zd
CF|中非共和国|Central African Republic|236|zfghg
CN|中国大陆|China|86|zg
CN|中国澳门|Macao|853|zgam
CN|中国台湾|Taiwan|886|zgtw
CN|中国香港|Hongkong|852|zgxg
CL|智利|Chile|56|zl
JE|泽西岛|Jersey|44|zxd
`)

export interface CountryGroup {
  letter: string
  countries: Country[]
}

/**
 * Groups countries by the first letter of their pinyin. The first group contains the popular countries, the last one
 * the countries whose pinyin does not start with a letter.
 */
export function groupByLetter(allCountries: Country[]): CountryGroup[] {
  const countriesByLetter: Record<string, Country[]> = {}
  const otherCountries: Country[] = []
  for (const country of allCountries) {
    const letter = country.pinyin.charAt(0).toUpperCase()
    const group = /^[A-Z]$/.test(letter) ? (countriesByLetter[letter] ??= []) : otherCountries
    group.push(country)
  }
  return [
    { letter: '热门', countries: popularCountries },
    ...Object.keys(countriesByLetter)
      .sort()
      .map((letter) => ({ letter, countries: countriesByLetter[letter] })),
    { letter: '#', countries: otherCountries },
  ]
}
