import { textsFor } from '@/app/language'
import { privacyPolicyTexts } from '@/lang/documents/privacyPolicyTexts'
import { settings } from '@/settings'

const { company, servicePhone } = settings.operator

const sdkTable = `
| SDK名称 | 所属机构 | SDK用途 | SDK收集的个人信息类型 | 官网链接
| 微信 | 腾讯 | 微信登录、分享商品和活动至微信朋友圈及好友、微信支付、小程序直播、客服消息 | 常用设备信息、网络身份标识信息、个人财产信息 | https://weixin.qq.com
| 阿里云 | 阿里云 | 手机验证码等 | 常用设备信息 | https://help.aliyun.com
| 物流查询 | 物流查询服务商 | 物流跟踪 | 无 | https://parcels.example/api
`

export const privacyPolicy = () => {
  const group = privacyPolicyTexts()
  const texts = textsFor(group)
  // from part two on, there is no English translation, so both languages show the Chinese text
  const { zh } = group
  return `
# ${texts.Privacy}
${texts.reminder}
${texts.reminder1}
${texts.reminder2}
${texts.reminder3}**${texts.reminder4}**${texts.reminder5}
**${texts.reminder6}**${texts.reminder7}

## ${texts.partOne}
${texts.partOne_1}
${texts.partOne_2}
${texts.partOne_3}
${texts.partOne_4}
${texts.partOne_5}
${texts.partOne_6}
${texts.partOne_7}

## ${zh.partTwo}
${zh.help}
${zh.partTwo_1}
${zh.partTwo_2}
${zh.partTwo_3}
${zh.partTwo_4}
${zh.partTwo_5}
${zh.partTwo_6}
${zh.partTwo_7}
${zh.partTwo_8}
${zh.partTwo_9}
${zh.partTwo_10}

## ${zh.collect}
**${zh.collect1}**
**${zh.collect2}**
**${zh.collect3}**
## ${zh.collect4}
${zh.collect5}
${zh.collect6}
__${zh.collect7}__**${zh.collect8}**
${zh.collect9}
${zh.collect10}
${zh.collect11}
${zh.collect12}
## ${zh.collect13}
${zh.collect14}
${zh.collect15}
${zh.collect16}
${zh.collect17}
## ${zh.collect18}
${zh.collect19}
${zh.collect20}
${zh.collect21}
## ${zh.collect22}
${zh.collect23}
${zh.collect24}
${zh.collect25}

## ${zh.use}
${zh.use1}
${zh.use2}
${zh.use3}
${zh.use4}
${zh.use5}
${zh.use6}
${zh.use7}
${zh.use8}
${zh.use9}
${zh.use10}
${zh.use11}
${zh.use12}
${zh.use13}
${zh.use14}

## ${zh.cookie}
## ${zh.cookie1}
${zh.cookie2}
${zh.cookie3}
${zh.cookie4}
## ${zh.cookie5}
${zh.cookie6}
${zh.cookie7}

## ${zh.share}
## ${zh.share1}
${zh.share2}
${zh.share3}
${zh.share4}
${zh.share5}
${zh.share6}
**${zh.share7}**
**${zh.share8}**
${zh.share9}
${zh.share10}
${zh.share11}
${zh.share12}
## ${zh.share13}
${zh.share14}
${zh.share15}
${zh.share16}
## ${zh.share17}
${zh.share18}
${zh.share19}
${zh.share20}
${zh.share21}
${zh.share22}
## ${zh.share23}
${zh.share24}
${zh.share25}
${zh.share26}
${zh.share27}
${zh.share28}
${zh.share29}
${zh.share30}
**${zh.share31}${zh.share32}**

## ${zh.partTwo_5}
（一）我们使用符合业界标准的安全防护措施保护您的个人信息，防止数据遭到未经授权的访问、公开披露、使用、修改、损坏或者丢失。例如，您的设备与平台之间交换数据时受加密保护；您的登录密码经过加密处理后传输；我们只允许确有必要的工作人员接触个人信息。
（二）我们设有数据安全管理制度和应急预案，定期组织工作人员参加安全和隐私保护培训，并对系统进行安全检查。
（三）我们仅在实现本政策所述目的所必需的最短期限内保存您的个人信息。
__我们根据下列标准确定保存期限：__
__1、完成与您有关的交易，维护相应的交易和业务记录，以应对您可能的查询或者投诉；__
__2、保证我们为您提供服务的安全和质量；__
__3、您是否同意更长的保存期限；__
__4、法律法规是否对保存期限另有规定，其中商品和服务信息、交易信息自交易完成之日起保存不少于三年。__
__超过保存期限后，我们将删除您的个人信息或者对其进行匿名化处理。__
（四）互联网并非绝对安全的环境。**请您仅通过平台提供的渠道与其他用户沟通和付款，不要向他人透露验证码和密码。**您在平台以外自行与他人分享的信息，我们无法控制。**请您谨慎分享自己的联系方式和地址。**
（五）如不幸发生个人信息安全事件，我们将按照法律法规的要求，及时以应用内消息、短信、电话等方式告知您事件的基本情况、可能的影响、我们已经采取或者将要采取的措施，以及您可以自行防范和降低风险的建议；难以逐一告知的，我们会采取合理、有效的方式发布公告，并向有关部门报告。

## ${zh.partTwo_6}
（一）您有权查询、更正和补充您的个人信息，可以通过下列方式进行：
1、在“我的”页面点击头像，查看和修改头像、昵称、性别、联系方式和收货地址；
2、无法自行查询或者修改的信息，可以联系平台客服处理。
## （二）更正或者补充
您发现我们处理的个人信息有误或者不完整的，有权要求我们更正或者补充。为保护您的账户安全，我们会先核验您的身份；已经通过实名认证的信息，需要您重新提交证明材料。
您要求删除个人信息或者注销账户的，可以联系平台客服。账户注销后，我们将停止为您提供服务，并删除您的个人信息或者对其进行匿名化处理，法律法规另有规定的除外。
## （三）约束信息系统自动决策
在部分业务功能中，我们可能仅依据信息系统自动作出决定，例如限制异常出价。如果这些决定显著影响您的合法权益，您有权要求我们作出说明，也可以要求人工复核。
## （四）响应您的请求
我们在收到您的请求并核验身份后，将在7个工作日内答复。对于您合理的请求，我们原则上不收取费用；对于多次重复、超出合理限度的请求，我们将酌情收取一定成本费用。
在下列情形中，按照法律法规的要求，我们将无法响应您的请求：
1、与国家安全、国防安全直接相关的；
2、与公共安全、公共卫生、重大公共利益直接相关的；
3、与犯罪侦查、起诉、审判和执行判决等直接相关的；
4、有充分证据表明您存在主观恶意或者滥用权利的；
5、响应您的请求将导致您或者其他个人、组织的合法权益受到严重损害的；
6、涉及商业秘密的。

## ${zh.partTwo_7}
**平台的产品和服务主要面向成年人。未满十八周岁的未成年人使用平台服务，应当事先取得监护人的同意，并在监护人的指导下进行。**
我们不会在明知的情况下收集不满十四周岁未成年人的个人信息。如果我们发现在未取得监护人同意的情况下收集了此类信息，将尽快删除；监护人也可以通过平台客服要求我们处理。

## ${zh.partTwo_8}
我们在中华人民共和国大陆地区收集和产生的个人信息，存储在中华人民共和国大陆地区。但下列情形除外：
1、法律法规有明确规定的；
2、获得您的单独同意的；
3、您主动发起跨境交易，例如向境外地址寄送拍品的。
在上述情形中，我们会依法履行相应的安全评估或者备案程序，并确保您的个人信息得到不低于本政策的保护。

## ${zh.partTwo_9}
我们可能适时修订本政策。未经您的明确同意，我们不会减少您依照本政策所应享有的权利。
我们会在平台公布对本政策所作的任何变更。对于重大变更，我们还会以弹窗、应用内消息等更为显著的方式通知您。
本政策所称的重大变更包括：
1、我们的服务模式发生重大变化，例如处理个人信息的目的、类型和使用方式；
2、我们的控制权、组织架构等方面发生重大变化，例如合并、重组引起的所有者变更；
3、个人信息共享、转让或者公开披露的主要对象发生变化；
4、您参与个人信息处理的权利及其行使方式发生重大变化；
5、我们负责处理个人信息安全的部门、联络方式及投诉渠道发生变化；
6、个人信息安全影响评估报告表明存在高风险。

## ${zh.partTwo_10}
您对本政策或者您的个人信息有任何疑问、意见或者投诉的，可以通过下列方式联系我们，我们将在7个工作日内答复：
1、通过“我的”页面的“联系客服”，或者拨打官方客服电话；
2、发现个人信息泄露并可能危及人身、财产安全的，请同时拨打110报警。

## 争议解决
因本政策以及我们处理您的个人信息产生的争议，双方应当协商解决；协商不成的，可以向${company.zh}所在地有管辖权的人民法院提起诉讼。

## 生效
本政策自发布之日起生效。

> 首次发布时间：2021年1月1日
> 更新时间：2021年8月1日
> 官方客服电话：${servicePhone}

附件
### 第三方软件工具包（SDK）目录
为保障平台功能的实现和稳定运行，我们接入了由第三方提供的软件工具包。
我们会对第三方获取信息的软件工具包进行安全检测，并要求其按照本政策及相关法律法规处理个人信息。
${sdkTable}
`
}
